#include "game/people/EmpManagerCtrller.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "framework/core/EventSystem.h"
#include "framework/core/RandomHelper.h"
#include "framework/data/LanguageTable.h"
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/FarmMgr.h"
#include "game/ids/events/People.h"
#include "game/records/WorldInfoMgr.h"
#include "game/roles/RoleStates.h"
#include "game/signs/WorldNormalUIPanel.h"
#include "game/tables/BuildingTables.h"
#include "game/tables/ItemTables.h"
#include "game/upgrades/UpgradeHandler.h"

namespace game {
using engine::Seconds, engine::Until;

void EmpManagerCtrller::Register(bool manualActive)
{
    EmpCtrller::Register(manualActive);
    m_ManagerConf = TDManagerConfTable::GetData(m_WorkForBuildingId);
    Listen(Events::OnRoleCheckOver.For(entityID()), this, [this] { m_isChecking = false; });
}

void EmpManagerCtrller::SetupState()
{
    EmpCtrller::SetupState();
    m_MainFSM->RegisterState<RoleState_Checking>(RoleStateEnum::Check);
}

void EmpManagerCtrller::TickOnActive(float seconds)
{
    EmpCtrller::TickOnActive(seconds);
    if (!m_talk && m_ManagerConf)
        m_talk = Talk();
}

Routine EmpManagerCtrller::Work()
{
    co_await Seconds(RandomHelper::Range(1.0f, 2.0f));
    for (;; co_await Seconds(RandomHelper::Range(0.5f, 1.5f))) {
        if (RandomHelper::Range(0, 100) > 30) { // usually takes a short walk along the building first
            const Ref<SceneObject> house = FarmMgr::S().GetBuildingById(m_WorkForBuildingId)->object();
            co_await Walk(m_BasePos + house->rotation() * Vec3(RandomHelper::Range(-1.0f, 1.0f), 0, 0));
            const float yaw = house->angles().y + 180 + float(RandomHelper::Range(-45, 45)); // away from the building
            engine::RotateTo(object(), {0, yaw, 0}, 0.3f);
        }
        m_isChecking = true;
        m_MainFSM->SetState(RoleStateEnum::Check);
        const auto hasLooked = [this] { return !m_isChecking; };
        co_await Until(hasLooked);
    }
}

Routine EmpManagerCtrller::Talk()
{
    co_await Seconds(RandomHelper::Range(15.0f, 25.0f));
    for (;;) {
        const std::vector<std::string>* const remarks = Remarks();
        if (!remarks || remarks->empty()) {
            co_await Seconds(1);
            continue;
        }
        m_Bubble = WorldNormalUIPanel::ShowEmoji(*this, TDLanguageTable::Get(PickOne(*remarks)));
        co_await Seconds(10);
        WorldNormalUIPanel::HideBubble(m_Bubble);
        co_await Seconds(60);
    }
}

const std::vector<std::string>* EmpManagerCtrller::Remarks() const
{
    constexpr int FEW = 5;
    if (TDFactoryConfTable::Find(m_WorkForBuildingId))
        return lagsBehindItsLine()        ? &m_ManagerConf->lstTalkMachine1
               : isTooSlowForItsWorkers() ? &m_ManagerConf->lstTalkMachine2
                                          : nullptr;
    const auto& stocks = WorldInfoMgr::data().warehouseData.lstWareHouseData;
    const auto stock = std::ranges::find(stocks, m_WorkForBuildingId, &WarehouseItemData::buildId);
    return stock != stocks.end() && stock->count() < FEW ? &m_ManagerConf->lstTalkCap : nullptr;
}

static int SpeedLevel(BuildingId factory)
{
    const TDFactoryConf* const row = TDFactoryConfTable::Find(factory);
    const auto speed = row ? GetUpgradeItem(row->efficiencyUpId) : nullptr;
    return speed ? speed->curLevel() : 0;
}

bool EmpManagerCtrller::lagsBehindItsLine() const
{
    constexpr int TOLERATED = 4;
    const int own = SpeedLevel(m_WorkForBuildingId);
    return std::ranges::any_of(TDManagerConfTable::GetConfDictByLineId(m_ManagerConf->prodLineId),
                               [own](const TDManagerConf* row) { return SpeedLevel(row->id) - own > TOLERATED; });
}

// True if the workers can deliver more than the factory processes.
bool EmpManagerCtrller::isTooSlowForItsWorkers() const
{
    constexpr float BROUGHT = 12; // seconds per delivered piece, for a total carrying capacity of 1
    const TDFactoryConf& row = *TDFactoryConfTable::Find(m_WorkForBuildingId);
    const float workers = UpgradeValue(row.workerPackUpId) * UpgradeValue(row.workerCountUpId);
    return workers > 0 && UpgradeValue(row.efficiencyUpId) > BROUGHT / workers;
}
} // namespace game
