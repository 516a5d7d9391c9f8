#include <optional>

#include "engine/base/Classes.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"
#include "framework/ui/UIMgr.h"
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/FarmMgr.h"
#include "game/entities/GameCamMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/trade/VehicleHouseCtrller.h"
#include "game/tutorial/FarmGuideMgr.h"
#include "game/tutorial/GuideCells.h"
#include "game/tutorial/GuideWords.h"

namespace game {
namespace {
// Arrows lead to a place of "FarmGuideConfig": a kind of goal, the place, and what FarmGuideTrigger needs to know when that
// is reached. Without that another step ends this one.
class FarmGuideCommand : public AbstractGuideCommand {
protected:
    void OnStart() override
    {
        FarmGuideMgr::S().StartScenenGuide(param().Int(1));
        if (param().size() <= 2)
            return;
        m_Goal = engine::Classes<ITrigger>::Create("FarmGuideTrigger");
        m_Goal->SetParam(param());
        m_Goal->Start({this, &FarmGuideCommand::Look});
    }
    void OnFinish(bool) override
    {
        if (m_Goal)
            m_Goal->Stop();
        engine::DestroyLater(std::move(m_Goal)); // it may be telling right now
        FarmGuideMgr::S().EndScenenGuide(param().Int(1));
    }
private:
    void Look()
    {
        if (m_Goal && m_Goal->isReady())
            FinishStep();
    }

    std::unique_ptr<ITrigger> m_Goal;
};

// ---- the camera
// Aside as the building sees it: each island lies turned in its own way.
std::optional<Vec3> Beside(BuildingId building, Vec3 aside)
{
    const Ref<BuildingCtrller> found = FarmMgr::S().GetBuildingById(building);
    return found ? std::optional(found->position() + found->object().rotation() * aside) : std::nullopt;
}

std::optional<Vec3> BuildingAt(BuildingId building) { return Beside(building, {4, 0, -5}); }

std::optional<Vec3> CarAt(BuildingId bay)
{
    const Ref<VehicleHouseCtrller> house = FarmMgr::S().GetAcitveBuilding(bay).As<VehicleHouseCtrller>();
    return house ? std::optional(house->CurCarPos()) : std::nullopt;
}

std::optional<Vec3> ManagerAt(BuildingId building) // 0: the first who was hired
{
    EmployeeData& people = WorldInfoMgr::data().employeeData;
    if (int(building) <= 0 && !people.lstMgrData.empty())
        building = people.lstMgrData.front().index;
    return people.GetMgrData(building) ? Beside(building, {-1, 0, -6}) : std::nullopt;
}

// Shows a building: which one, how near, and until when: for some seconds, and perhaps until an event that begins with
// this number. Without an end it stays as long as the step, and the player can touch what the step shows.
class CameraCommand : public AbstractGuideCommand {
public:
    using Place = std::optional<Vec3> (*)(BuildingId building);
    explicit CameraCommand(Place place) : m_place(place) {}
protected:
    void OnStart() override
    {
        const float seconds = param().Float(2);
        const bool endsByItself = seconds > 0 || param().size() > 3;
        const std::optional<Vec3> place = m_place(param().Enum<BuildingId>(0));
        if (place) {
            GameCamMgr::S().SetCustomPos(*place, param().Int(1));
            m_turn = GameCamMgr::S().turn();
        }
        if (!endsByItself)
            return;
        if (!place)
            return FinishStep();
        UIMgr::S().LockInput(this);
        if (seconds > 0)
            Timer::S().Post2Scale({this, &CameraCommand::FinishStep}, seconds);
        if (param().size() > 3)
            ListenByKey(MemberFrom("EventID", param().Text(3)), this, &CameraCommand::OnEvent);
    }
    void OnFinish(bool) override { GameCamMgr::S().GiveBack(std::exchange(m_turn, NOBODY)); }
private:
    static constexpr int NOBODY = -1;

    void OnEvent(const Args& event)
    {
        if (param().size() < 5 || event.size() == 0 || event.Int(0) == param().Int(4))
            FinishStep();
    }

    const Place m_place;
    int m_turn = NOBODY;
};

// Rides from one building to another: from the rocks to the logs, unless the step names others.
class OreAroundCommand : public AbstractGuideCommand {
protected:
    void OnStart() override
    {
        constexpr Vec3 ASIDE{4, 0, -1.5f};
        const auto from = Beside(param().Enum(0, BuildingId::ROCK_STORE), ASIDE);
        const auto to = Beside(param().Enum(1, BuildingId::LOG_STORE), ASIDE);
        if (!from || !to)
            return FinishStep();
        UIMgr::S().LockInput(this);
        GameCamMgr::S().AroundOre(*from, *to, {this, &OreAroundCommand::FinishStep});
        m_turn = GameCamMgr::S().turn();
    }
    void OnFinish(bool) override { GameCamMgr::S().GiveBack(m_turn); }
private:
    int m_turn = -1;
};
} // namespace

void RegisterPlaceCommands()
{
    constexpr std::string_view VIEW = "building whole number event? whole?";
    AddCommand<FarmGuideCommand>({"FarmGuideCommand", "goal place", Ends::Later});
    AddCommand<OreAroundCommand>({"OreAroundCommand", "building? building?", Ends::Later});
    AddCommand<CameraCommand>({"CameraFocusCommand", VIEW, Ends::Later}, &BuildingAt);
    AddCommand<CameraCommand>({"CameraCarCommand", VIEW, Ends::Later}, &CarAt);
    AddCommand<CameraCommand>({"ManagerFocusCommand", "building? whole number? event? whole?", Ends::Later},
                              &ManagerAt);
}
} // namespace game
