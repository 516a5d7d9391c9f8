#include <optional>

#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"
#include "framework/ui/UIMgr.h"
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/FarmMgr.h"
#include "game/entities/GameCamMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/trade/VehicleHouseCtrller.h"
#include "game/tutorial/FarmGuideMgr.h"
#include "game/tutorial/GuideRegistry.h"

namespace game {
namespace {
// Leads to a place of "FarmGuideConfig" with arrows. Reaching the goal there ends the step.
class FarmGuideCommand : public AbstractGuideCommand {
public:
    void OnStart(const GuideGoal& goal)
    {
        m_place = goal.place;
        FarmGuideMgr::S().StartScenenGuide(m_place);
        if (!goal.reached)
            return;
        m_Goal = goal.reached();
        m_Goal->Start({this, &FarmGuideCommand::CheckGoal});
    }
protected:
    void OnFinish(bool) override
    {
        if (m_Goal)
            m_Goal->Stop();
        engine::DestroyLater(std::move(m_Goal)); // it may be calling back right now
        FarmGuideMgr::S().EndScenenGuide(m_place);
    }
private:
    void CheckGoal()
    {
        if (m_Goal && m_Goal->isReady())
            FinishStep();
    }

    int m_place = 0;
    std::unique_ptr<ITrigger> m_Goal;
};

// ---- the camera
// `aside` is relative to the building, because each island is rotated differently.
std::optional<Vec3> PlaceNear(BuildingId building, Vec3 aside)
{
    const Ref<BuildingCtrller> found = FarmMgr::S().GetBuildingById(building);
    return found ? std::optional(found->position() + found->object().rotation() * aside) : std::nullopt;
}

std::optional<Vec3> BuildingAt(BuildingId building) { return PlaceNear(building, {4, 0, -5}); }

std::optional<Vec3> CarAt(BuildingId bay)
{
    const Ref<VehicleHouseCtrller> house = FarmMgr::S().GetAcitveBuilding(bay).As<VehicleHouseCtrller>();
    return house ? std::optional(house->CurCarPos()) : std::nullopt;
}

std::optional<Vec3> ManagerAt(BuildingId building) // 0: the manager hired first
{
    EmployeeData& people = WorldInfoMgr::data().employeeData;
    if (int(building) <= 0 && !people.lstMgrData.empty())
        building = people.lstMgrData.front().index;
    return people.GetMgrData(building) ? PlaceNear(building, {-1, 0, -6}) : std::nullopt;
}

// Shows a building for some seconds, or until an event whose first argument is `first`. Without either, the camera
// stays there as long as the step, and the player can touch what the step shows.
class CameraCommand : public AbstractGuideCommand {
public:
    using Place = std::optional<Vec3> (*)(BuildingId building);
    explicit CameraCommand(Place place) : m_place(place) {}
    void OnStart(BuildingId building, int level, EndsIfGiven<float> seconds, EndsIfGiven<EventID> event,
                 std::optional<int> first)
    {
        Show(building, level);
        if (ends() == StepEnds::Never)
            return;
        if (m_turn == NOT_BORROWED)
            return FinishStep();
        UIMgr::S().LockInput(this);
        if (seconds.value_or(0) > 0)
            Timer::S().Post2Scale({this, &CameraCommand::FinishStep}, *seconds);
        if (event)
            ListenByKey(*event, this, [this, first](int, const Args& args) {
                if (!first || args.size() == 0 || args.Int(0) == *first)
                    FinishStep();
            });
    }
    void OnStartManager(std::optional<BuildingId> building, int level, EndsIfGiven<float> seconds)
    {
        OnStart(building.value_or(BuildingId()), level, seconds, {}, {});
    }
protected:
    void OnFinish(bool) override { GameCamMgr::S().GiveBack(std::exchange(m_turn, NOT_BORROWED)); }
private:
    static constexpr int NOT_BORROWED = -1;

    void Show(BuildingId building, int level)
    {
        const std::optional<Vec3> place = m_place(building);
        if (!place)
            return;
        GameCamMgr::S().SetCustomPos(*place, level);
        m_turn = GameCamMgr::S().turn();
    }

    const Place m_place;
    int m_turn = NOT_BORROWED; // see GameCamMgr::turn
};

// Moves the camera from one building to another: from the rock store to the log store, unless the step names others.
class OreAroundCommand : public AbstractGuideCommand {
public:
    void OnStart(std::optional<BuildingId> first, std::optional<BuildingId> last)
    {
        constexpr Vec3 ASIDE{4, 0, -1.5f};
        const auto from = PlaceNear(first.value_or(BuildingId::ROCK_STORE), ASIDE);
        const auto to = PlaceNear(last.value_or(BuildingId::LOG_STORE), ASIDE);
        if (!from || !to)
            return FinishStep();
        UIMgr::S().LockInput(this);
        GameCamMgr::S().AroundOre(*from, *to, {this, &OreAroundCommand::FinishStep});
        m_turn = GameCamMgr::S().turn();
    }
protected:
    void OnFinish(bool) override { GameCamMgr::S().GiveBack(m_turn); }
private:
    int m_turn = -1; // see GameCamMgr::turn
};
} // namespace

void RegisterPlaceCommands()
{
    AddCommand("FarmGuideCommand", StepEnds::Later, &FarmGuideCommand::OnStart);
    AddCommand("OreAroundCommand", StepEnds::AtOnce, &OreAroundCommand::OnStart);
    AddCommand("CameraFocusCommand", StepEnds::AtOnce, &CameraCommand::OnStart, &BuildingAt);
    AddCommand("CameraCarCommand", StepEnds::AtOnce, &CameraCommand::OnStart, &CarAt);
    AddCommand("ManagerFocusCommand", StepEnds::AtOnce, &CameraCommand::OnStartManager, &ManagerAt);
}
} // namespace game
