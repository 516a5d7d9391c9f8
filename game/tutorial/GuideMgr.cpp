#include "game/tutorial/GuideMgr.h"

#include <algorithm>

#include "framework/ui/UIMgr.h"
#include "game/ids/panels/Guide.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tutorial/Guide.h"

namespace game {
GuideMgr::GuideMgr() = default;
GuideMgr::~GuideMgr() = default;

void GuideMgr::SaveKeyStep(int guide, int step)
{
    int key = 0;
    for (const TDGuideStep* const row : StepsOf(guide)) {
        if (row->keyFrame)
            key = row->id;
        if (row->id == step)
            break;
    }
    if (key != 0 && key != GetGuideLastStep(guide))
        SetGuideLastStep(guide, key);
}

bool GuideMgr::GuideIsFinish()
{
    return TDGuideTable::count() == 0 || IsGuideFinish(TDGuideTable::dataList().back()->id);
}

void GuideMgr::SkipTutorialOfOldSaves()
{
    constexpr int FIRST = 1;
    WorldData& world = WorldInfoMgr::data();
    const bool hasBuilt = world.buildingData.isOpen(BuildingId::LOG_STORE) || world.mapData.mapIndex > 0;
    if (hasBuilt && !IsGuideFinish(FIRST))
        FinishLessons();
}

void GuideMgr::StartGuideTrack()
{
    if (!isTutorialOn())
        return;
    for (const TDGuide* const row : TDGuideTable::dataList())
        if (!IsGuideFinish(row->id))
            m_UnTrackingGuide.insert(m_UnTrackingGuide.begin(), row); // reversed: the table's last guide starts first
    ReCheckUnTrackGuide();
}

// A guide may finish as soon as it starts, which releases others, so the list is searched again each time.
void GuideMgr::ReCheckUnTrackGuide()
{
    const auto mayStart = [](const TDGuide* row) {
        return row->requireGuideId <= 0 || IsGuideFinish(row->requireGuideId);
    };
    for (;;) {
        const auto next = std::ranges::find_if(m_UnTrackingGuide, mayStart);
        if (next == m_UnTrackingGuide.end())
            return;
        const TDGuide& row = **next;
        m_UnTrackingGuide.erase(next);
        Guide& guide = *m_TrackingGuideList.emplace_back(std::make_unique<Guide>(row));
        if (!guide.hasTriggers() || guide.CheckNeedJump()) // one that can never start would block those that require it
            FinishGuide(guide);
        else
            guide.StartTrack();
    }
}

// Closes what a step has left open for the next one, since there won't be a next one.
static void ClosePointers()
{
    UIMgr::S().ClosePanelAsUIID(EngineUI::HighlightMaskPanel);
    UIMgr::S().ClosePanelAsUIID(EngineUI::GuideHandPanel);
    UIMgr::S().ClosePanelAsUIID(Panels::CircleMaskPanel);
}

void GuideMgr::FinishGuide(Guide& guide)
{
    const auto entry = std::ranges::find(m_TrackingGuideList, &guide, &std::unique_ptr<Guide>::get);
    if (entry == m_TrackingGuideList.end())
        return;
    guide.StopTrack();
    engine::DestroyLater(std::move(*entry)); // it may be running right now
    m_TrackingGuideList.erase(entry);
    GuideProgress::FinishGuide(guide.guideID());
    if (std::ranges::none_of(m_TrackingGuideList, [](const auto& other) { return other->isActive(); }))
        ClosePointers();
    ReCheckUnTrackGuide();
}
} // namespace game
