#include "framework/shelf/core/UtilityMgr.h"

#include <set>

namespace game {
float UtilityMgr::getRatio(engine::Language language)
{
    using enum engine::Language;
    static const std::pair<float, std::set<engine::Language>> RATIOS[] = {
        {1, {Danish, Dutch, English, German, Japanese, Norwegian, Swedish}},
        {0.6f, {ChineseTraditional, Finnish, French, Icelandic, Spanish}},
        {0.36f, {Bulgarian, Estonian, Greek, Italian, Korean, Latvian, Portuguese, Slovenian}}};
    for (const auto& [ratio, languages] : RATIOS)
        if (languages.contains(language))
            return ratio;
    return 0.1f;
}
} // namespace game
