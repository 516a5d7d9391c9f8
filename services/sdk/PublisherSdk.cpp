#include "services/sdk/PublisherSdk.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "engine/ui/TextLayout.h"
#include "engine/ui/UiAssets.h"
#include "framework/core/ThreadMgr.h"
#include "framework/data/LocalNumber.h"

namespace game {
// A store's price may contain characters that our fonts lack, such as Thai ones, or symbols that only the store uses.
static bool hasGlyphsFor(std::string_view words)
{
    return std::ranges::all_of(engine::ToCodes(words),
                               [](char32_t code) { return engine::UiAssets::Get().bold->letter(code).glyph != 0; });
}

static std::string Amount(int hundredths)
{
    const int whole = hundredths / 100, cents = hundredths % 100;
    return cents == 0 ? Format("{0}", whole) : LocalNumber(Format("{0}.{1:00}", whole, cents));
}

std::string PelvanePaymentInfo::priceText() const
{
    if (!priceDesc.empty())
        return currency.empty() || hasGlyphsFor(priceDesc) ? priceDesc : Format("{0} {1}", Amount(price), currency);
    return "￥" + engine::NumberText(price / 100.0);
}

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
