#include "engine/platform/Web.h"

#include <algorithm>
#include <atomic>
#include <list>
#include <memory>
#include <optional>

#include <SDL_misc.h>
#include <curl/curl.h>

#include "engine/base/ThreadPool.h"

namespace engine {
namespace {
struct WebRequest {
    std::string address;
    Callback<const WebResponse&> callback;
    Web::Limits limits;
    std::optional<Mail> mail; // if set, is sent instead of a request
    bool mayBePlain = false;
    WebResponse answer;
    std::atomic<bool> isStopped = false;
    std::atomic<float> progress = 0; // received so far
    Task task;
};

std::list<WebRequest>& webRequests()
{
    static auto& requests = *new std::list<WebRequest>;
    return requests;
}

bool s_isOffline = false, s_allowsLocal = false;

std::string PartOf(const std::string& address, CURLUPart part) // "" if there is none
{
    const std::unique_ptr<CURLU, void (*)(CURLU*)> url(curl_url(), curl_url_cleanup);
    char* text = nullptr;
    if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), CURLU_NON_SUPPORT_SCHEME) == CURLUE_OK)
        curl_url_get(url.get(), part, &text, 0);
    const std::string found = text ? text : "";
    curl_free(text);
    return found;
}

bool isLocal(const std::string& address) // parsed, since text before an "@" isn't the host
{
    return PartOf(address, CURLUPART_HOST) == "127.0.0.1";
}

std::size_t Receive(const char* bytes, std::size_t, std::size_t count, void* context)
{
    auto& request = *static_cast<WebRequest*>(context);
    if (std::int64_t(request.answer.body.size() + count) > request.limits.bytes)
        return 0; // aborts the transfer
    request.answer.body.append(bytes, count);
    return count;
}

int OnProgress(void* request, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t)
{
    if (total > 0)
        static_cast<WebRequest*>(request)->progress = float(received) / float(total);
    return 0;
}

// Checks isStopped often, so that quitting never waits for a silent server.
CURLcode Perform(const WebRequest& request, CURL* curl)
{
    constexpr int POLL_INTERVAL = 50; // milliseconds
    const std::unique_ptr<CURLM, CURLMcode (*)(CURLM*)> work(curl_multi_init(), curl_multi_cleanup);
    curl_multi_add_handle(work.get(), curl);
    int left = 1;
    while (left > 0 && !request.isStopped && curl_multi_perform(work.get(), &left) == CURLM_OK)
        if (left > 0)
            curl_multi_poll(work.get(), nullptr, 0, POLL_INTERVAL, nullptr);
    const CURLMsg* const end = curl_multi_info_read(work.get(), &left);
    const CURLcode result = end ? end->data.result : CURLE_ABORTED_BY_CALLBACK;
    curl_multi_remove_handle(work.get(), curl);
    return result;
}

// Data that curl only references, kept during the transfer.
struct CurlData {
    curl_slist* lines = nullptr;
    curl_slist* receivers = nullptr;
    curl_mime* parts = nullptr;

    CurlData() = default;
    CurlData(const CurlData&) = delete;
    ~CurlData()
    {
        curl_slist_free_all(lines);
        curl_slist_free_all(receivers);
        curl_mime_free(parts);
    }
    void AddLine(const std::string& line) { lines = curl_slist_append(lines, line.c_str()); }
};

// Without encryption nothing is sent, neither the mail nor the password.
void Write(CURL* curl, const Mail& mail, bool mayBePlain, CurlData& curlData)
{
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "smtp,smtps");
    curl_easy_setopt(curl, CURLOPT_USE_SSL, long(mayBePlain ? CURLUSESSL_TRY : CURLUSESSL_ALL));
    curl_easy_setopt(curl, CURLOPT_USERNAME, mail.user.c_str());
    curl_easy_setopt(curl, CURLOPT_PASSWORD, mail.password.c_str());
    curl_easy_setopt(curl, CURLOPT_MAIL_FROM, mail.sender.c_str());
    curlData.receivers = curl_slist_append(nullptr, mail.receiver.c_str());
    curl_easy_setopt(curl, CURLOPT_MAIL_RCPT, curlData.receivers);
    curlData.AddLine("From: " + mail.subject + " <" + mail.sender + ">");
    curlData.AddLine("To: <" + mail.receiver + ">");
    curlData.AddLine("Subject: " + mail.subject);
    curlData.parts = curl_mime_init(curl);
    curl_mimepart* const text = curl_mime_addpart(curlData.parts);
    std::string lines; // mail requires CRLF line endings
    for (const char letter : mail.text)
        lines += letter == '\n' ? "\r\n" : std::string(1, letter);
    curl_mime_data(text, lines.data(), lines.size());
    curl_mime_type(text, "text/plain; charset=utf-8");
    curl_mime_encoder(text, "quoted-printable");
    if (!mail.attachment.empty())
        curl_mime_filedata(curl_mime_addpart(curlData.parts), mail.attachment.c_str());
    curl_easy_setopt(curl, CURLOPT_MIMEPOST, curlData.parts);
}

void Send(WebRequest& request)
{
    WebResponse& answer = request.answer;
    CURL* const curl = curl_easy_init();
    if (!curl) {
        answer.error = "out of memory";
        return;
    }
    char reason[CURL_ERROR_SIZE] = "";
    curl_easy_setopt(curl, CURLOPT_URL, request.address.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, request.mayBePlain ? "http,https" : "https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
    constexpr long STANDSTILL = 11, SLOWEST = 200, LONGER = 15; // seconds; bytes per second; factor
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, long(request.limits.seconds));
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, std::min(STANDSTILL, long(request.limits.seconds)));
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, SLOWEST);
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, LONGER * long(request.limits.seconds));
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, reason);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &request);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, OnProgress);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &request);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);
    CurlData curlData;
    for (const std::string& header : request.limits.headers)
        curlData.AddLine(header);
    if (request.mail)
        Write(curl, *request.mail, request.mayBePlain, curlData);
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, curlData.lines);
    const CURLcode result = Perform(request, curl);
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

static void Begin(const std::string& address, Callback<const WebResponse&> answer, Web::Limits limits,
                  std::optional<Mail> mail = {})
{
    static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
    WebRequest& request = webRequests().emplace_back();
    request.address = address;
    request.callback = std::move(answer);
    request.limits = std::move(limits);
    request.mail = std::move(mail);
    request.mayBePlain = s_allowsLocal && isLocal(address);
    if (s_isOffline || started != CURLE_OK) {
        request.answer.error = "offline";
        return;
    }
    request.task = Task("web", [&request] { Send(request); });
}

void Web::Get(const std::string& address, Callback<const WebResponse&> answer, Limits limits)
{
    Begin(address, std::move(answer), std::move(limits));
}

void Web::Send(const Mail& mail, Callback<const WebResponse&> answer)
{
    const bool beginsEncrypted = mail.server.ends_with(":465"), hasPort = mail.server.find(':') < mail.server.npos;
    const std::string server = mail.server + (hasPort ? "" : ":587"); // many networks block port 25
    Begin((beginsEncrypted ? "smtps://" : "smtp://") + server, std::move(answer), {}, mail);
}

float Web::progress(const std::string& address)
{
    const auto request = std::ranges::find(webRequests(), address, &WebRequest::address);
    return request == webRequests().end() ? 0 : request->progress.load();
}

bool Web::Open(const std::string& address)
{
    const std::string scheme = PartOf(address, CURLUPART_SCHEME);
    return !s_isOffline && (scheme == "https" || scheme == "market") && SDL_OpenURL(address.c_str()) == 0;
}

std::string Web::Escaped(const std::string& part)
{
    const std::unique_ptr<char, void (*)(void*)> text(curl_easy_escape(nullptr, part.data(), int(part.size())),
                                                      curl_free);
    return text ? text.get() : "";
}

void Web::SetOffline(bool isOffline) { s_isOffline = isOffline; }
void Web::AllowLocal(bool isAllowed) { s_allowsLocal = isAllowed; }

void Web::RunCallbacks()
{
    std::list<WebRequest> finished;
    for (auto i = webRequests().begin(); i != webRequests().end();)
        if (const auto request = i++; request->task.isDone())
            finished.splice(finished.end(), webRequests(), request);
    for (WebRequest& request : finished)
        Guard("an answer from the web", [&request] { request.callback(request.answer); });
}

void Web::Stop()
{
    for (WebRequest& request : webRequests())
        request.isStopped = true;
    webRequests().clear(); // waits for their tasks
}
} // namespace engine
