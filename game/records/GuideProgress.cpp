#include "game/records/GuideProgress.h"

#include <algorithm>

#include "engine/platform/Settings.h"
#include "framework/Engine.h"
#include "framework/core/AppConfig.h"
#include "framework/data/DataRecord.h"

namespace game {
static std::string GuideKey(int guide) { return Format("guide_{0}", guide); }
static std::string LastKeyStepKey(int guide) { return Format("guidekey_{0}", guide); }

bool GuideProgress::isTutorialOn() { return AppConfig::S().m_IsGuideActive && engine::Settings::Int("IsGuide") == 0; }

bool GuideProgress::IsGuideFinish(int guide) { return !isTutorialOn() || DataRecord::S().GetBool(GuideKey(guide)); }

bool GuideProgress::isOpen(Feature feature)
{
    constexpr std::pair<Feature, int> LESSONS[] = {
        {Feature::BoatSells, 2}, {Feature::SpeedBoost, 2}, {Feature::StoreUpgrades, 3},
        {Feature::LevelGift, 4}, {Feature::CoinSounds, 4}, {Feature::FactoryUpgrades, 6},
        {Feature::GiftBox, 7},   {Feature::Offers, 8},     {Feature::Everything, 9},
    };
    return IsGuideFinish(std::ranges::find(LESSONS, feature, &std::pair<Feature, int>::first)->second);
}

void GuideProgress::FinishGuide(int guide)
{
    DataRecord::S().SetBool(GuideKey(guide), true);
    DataRecord::S().Save();
}

int GuideProgress::GetGuideLastStep(int guide) { return DataRecord::S().GetInt(LastKeyStepKey(guide)); }

void GuideProgress::SetGuideLastStep(int guide, int step)
{
    DataRecord::S().SetInt(LastKeyStepKey(guide), step);
    DataRecord::S().Save();
}
} // namespace game
