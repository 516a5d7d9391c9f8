#include "engine/platform/Web.h"

#include <atomic>
#include <list>
#include <memory>
#include <thread>

#include <curl/curl.h>

namespace engine {
namespace {
struct Question {
    std::string address;
    Callback<const WebAnswer&> callback;
    Web::Limits limits;
    bool mayBePlain = false;
    WebAnswer answer;
    std::atomic<bool> isFinished = false, isStopped = false;
    std::thread thread;
};

std::list<Question>& Questions()
{
    static auto& questions = *new std::list<Question>;
    return questions;
}

bool s_isOffline = false, s_allowsLocal = false;

bool isLocal(const std::string& address) // what stands before an "@" is no host
{
    const std::unique_ptr<CURLU, void (*)(CURLU*)> url(curl_url(), curl_url_cleanup);
    char* host = nullptr;
    const bool isThis = curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) == CURLUE_OK &&
                        curl_url_get(url.get(), CURLUPART_HOST, &host, 0) == CURLUE_OK &&
                        std::string_view(host) == "127.0.0.1";
    curl_free(host);
    return isThis;
}

std::size_t Receive(const char* bytes, std::size_t, std::size_t count, void* context)
{
    auto& question = *static_cast<Question*>(context);
    if (std::int64_t(question.answer.body.size() + count) > question.limits.bytes)
        return 0; // breaks off
    question.answer.body.append(bytes, count);
    return count;
}

int LookForStop(void* context, curl_off_t, curl_off_t, curl_off_t, curl_off_t)
{
    return static_cast<Question*>(context)->isStopped;
}

void Ask(Question& question)
{
    WebAnswer& answer = question.answer;
    CURL* const curl = curl_easy_init();
    if (!curl) {
        answer.error = "no memory for a question";
        return;
    }
    char reason[CURL_ERROR_SIZE] = "";
    curl_easy_setopt(curl, CURLOPT_URL, question.address.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, question.mayBePlain ? "http,https" : "https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, long(question.limits.seconds));
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, reason);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &question);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, LookForStop);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &question);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    const CURLcode result = curl_easy_perform(curl);
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    answer.status = int(status);
    if (result != CURLE_OK)
        answer.error = *reason ? reason : curl_easy_strerror(result);
    else if (status < 200 || status > 299)
        answer.error = "status " + std::to_string(status);
    curl_easy_cleanup(curl);
}
} // namespace

void Web::Get(const std::string& address, Callback<const WebAnswer&> answer, Limits limits)
{
    static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
    Question& question = Questions().emplace_back();
    question.address = address;
    question.callback = std::move(answer);
    question.limits = limits;
    question.mayBePlain = s_allowsLocal && isLocal(address);
    if (s_isOffline || started != CURLE_OK) {
        question.answer.error = "offline";
        question.isFinished = true;
        return;
    }
    question.thread = std::thread([&question] {
        Guard("web", [&question] { Ask(question); });
        question.isFinished.store(true, std::memory_order_release);
    });
}

void Web::SetOffline(bool isOffline) { s_isOffline = isOffline; }
void Web::AllowLocal(bool isAllowed) { s_allowsLocal = isAllowed; }

void Web::Deliver()
{
    std::list<Question> finished;
    for (auto i = Questions().begin(); i != Questions().end();)
        if (const auto question = i++; question->isFinished.load(std::memory_order_acquire))
            finished.splice(finished.end(), Questions(), question);
    for (Question& question : finished) {
        if (question.thread.joinable())
            question.thread.join();
        Guard("an answer from the web", [&question] { question.callback(question.answer); });
    }
}

void Web::Stop()
{
    for (Question& question : Questions())
        question.isStopped = true;
    for (Question& question : Questions())
        if (question.thread.joinable())
            question.thread.join();
    Questions().clear();
}
} // namespace engine
