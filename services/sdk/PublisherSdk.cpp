#include "services/sdk/PublisherSdk.h"

#include "framework/core/ThreadMgr.h"

namespace game {
void PublisherSdk::Answer(std::function<void()> answer)
{
    const std::lock_guard lock(m_lock);
    m_answers.push_back(std::move(answer));
    if (m_answers.size() == 1)
        ThreadMgr::S().mainThread().PostAction([this] { DeliverAnswers(); });
}

void PublisherSdk::DeliverAnswers()
{
    std::vector<std::function<void()>> answers;
    {
        const std::lock_guard lock(m_lock);
        answers.swap(m_answers);
    }
    for (const auto& answer : answers)
        Guard("the publisher's answer", answer);
}
} // namespace game
