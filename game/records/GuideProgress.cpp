#include "game/records/GuideProgress.h"

#include <algorithm>

#include "engine/platform/Settings.h"
#include "framework/Engine.h"
#include "framework/core/AppConfig.h"
#include "game/ids/Define.h"
#include "game/records/PlayerInfoMgr.h"

namespace game {
static const LessonRecord* Find(int guide)
{
    return FindRecord(PlayerInfoMgr::data().guideData.lessons, &LessonRecord::id, guide);
}

bool GuideProgress::isTutorialOn() { return AppConfig::S().m_IsGuideActive && engine::Settings::Int("IsGuide") == 0; }

bool GuideProgress::IsGuideFinish(int guide)
{
    const LessonRecord* const lesson = isTutorialOn() ? Find(guide) : nullptr;
    return !isTutorialOn() || (lesson && lesson->isFinished);
}

bool GuideProgress::isOpen(Feature feature)
{
    constexpr std::pair<Feature, int> LESSONS[] = {
        {Feature::BoatSells, 2},       {Feature::SpeedBoost, 2}, {Feature::StoreUpgrades, 3}, {Feature::CoinSounds, 4},
        {Feature::FactoryUpgrades, 6}, {Feature::GiftBox, 7},    {Feature::Offers, 8},        {Feature::Everything, 9},
    };
    return IsGuideFinish(std::ranges::find(LESSONS, feature, &std::pair<Feature, int>::first)->second);
}

void GuideProgress::FinishGuide(int guide)
{
    PlayerInfoMgr::data().guideData.Lesson(guide).isFinished = true;
    AutoSaveMgr::S().SaveAll();
}

void GuideProgress::FinishLessons()
{
    for (int guide = 1; guide <= Define::KEY_GUIDE_INDEX; ++guide)
        FinishGuide(guide);
}

int GuideProgress::GetGuideLastStep(int guide)
{
    const LessonRecord* const lesson = Find(guide);
    return lesson ? lesson->lastStep : 0;
}

void GuideProgress::SetGuideLastStep(int guide, int step)
{
    PlayerInfoMgr::data().guideData.Lesson(guide).lastStep = step;
    AutoSaveMgr::S().SaveAll();
}
} // namespace game
