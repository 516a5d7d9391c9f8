#include <algorithm>

#include "engine/base/Classes.h"
#include "engine/base/Numbers.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"
#include "framework/ui/UIDataTable.h"
#include "framework/ui/UIMgr.h"
#include "game/aims/GuideMissionMgr.h"
#include "game/aims/UnlockProcessMgr.h"
#include "game/buildings/FarmMgr.h"
#include "game/entities/GameCamMgr.h"
#include "game/hometown/HometownMgr.h"
#include "game/ids/events/Aims.h"
#include "game/ids/events/Buildings.h"
#include "game/ids/events/Duel.h"
#include "game/ids/events/Gifts.h"
#include "game/ids/events/Guide.h"
#include "game/ids/events/Packs.h"
#include "game/ids/events/Staff.h"
#include "game/ids/events/Stores.h"
#include "game/ids/events/Upgrades.h"
#include "game/ids/panels/Guide.h"
#include "game/ids/panels/World.h"
#include "game/records/BattleInfoMgr.h"
#include "game/records/Marks.h"
#include "game/records/PackMgr.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tutorial/GuideCells.h"
#include "game/tutorial/GuideWords.h"
#include "game/tutorial/NextPlace.h"
#include "game/tutorial/UINodeFinder.h"
#include "services/ads/SDKUI.h"

namespace game {

namespace {
// Most triggers are a look at the game's state, taken anew after certain events.
enum class Watch { UntilReady, WhileReady, Always }; // how long, and when it reports: a step pauses only after a report

struct TriggerKind {
    GuideWord word;
    std::vector<Key> events;
    bool (*isReady)(const Args& param, int heard);
    Watch watch = Watch::UntilReady;
    // For what can't be looked up: what the trigger has heard so far. Asked at the start, too, with an empty event.
    int (*hear)(const Args& param, const Args& event, int before) = nullptr;
};

class StateTrigger : public ITrigger {
public:
    explicit StateTrigger(const TriggerKind* kind) : m_kind(*kind) {}
    void SetParam(Args param) override { m_param = std::move(param); }
    bool isReady() const override { return m_kind.isReady(m_param, m_heard); }
    void Start(Run<> changed) override
    {
        m_Listener = std::move(changed);
        m_heard = 0;
        for (const Key event : m_kind.events)
            ListenByKey(event, this, &StateTrigger::OnEvent);
        OnEvent({});
    }
    void Stop() override { engine::ForgetRefs(*this); } // no event reaches it any more
private:
    void OnEvent(const Args& event)
    {
        if (m_kind.hear)
            m_heard = m_kind.hear(m_param, event, m_heard);
        const bool isReadyNow = isReady();
        if (!isReadyNow && m_kind.watch != Watch::Always)
            return;
        if (m_kind.watch == Watch::UntilReady)
            Stop();
        m_Listener();
    }

    const TriggerKind& m_kind;
    Args m_param;
    Run<> m_Listener;
    int m_heard = 0;
};

// Counts game time or not: what the game's speed does to people's work does nothing to the time that they read.
class DelayTrigger : public ITrigger {
public:
    void SetParam(Args param) override { m_Delay = param.Float(0); }
    bool isReady() const override { return m_IsReady; }
    void Start(Run<> changed) override
    {
        m_IsReady = false;
        Timer::S().Post2Really({this,
                                [this, changed = std::move(changed)] {
                                    m_IsReady = true;
                                    changed();
                                }},
                               m_Delay);
    }
    void Stop() override { engine::ForgetRefs(*this); }
private:
    float m_Delay = 0;
    bool m_IsReady = false;
};

class EventTrigger : public ITrigger {
public:
    void SetParam(Args param) override { m_EventID = MemberFrom(param.Text(0), param.Text(1)); }
    bool isReady() const override { return m_IsReady; }
    void Start(Run<> changed) override
    {
        ListenByKey(m_EventID, this, [this, changed = std::move(changed)] {
            m_IsReady = true;
            changed();
        });
    }
    void Stop() override { engine::ForgetRefs(*this); }
private:
    int m_EventID = -1;
    bool m_IsReady = false;
};

// The goals of FarmGuideCommand: a kind, the place that it leads to, and what the trigger for such goals needs to know.
class FarmGuideTrigger : public ITrigger {
public:
    void SetParam(Args param) override
    {
        m_Goal = engine::Classes<ITrigger>::Create(TriggerOfGoal(param.Text(0)));
        Args rest;
        for (int i = 2; i < param.size(); ++i)
            rest.Add(param[i]);
        if (m_Goal)
            m_Goal->SetParam(std::move(rest));
    }
    bool isReady() const override { return m_Goal && m_Goal->isReady(); }
    void Start(Run<> changed) override
    {
        if (m_Goal)
            m_Goal->Start(std::move(changed));
    }
    void Stop() override
    {
        if (m_Goal)
            m_Goal->Stop();
    }
private:
    std::unique_ptr<ITrigger> m_Goal;
};

// ---- what the kinds look at
ItemTypeEnum ItemOf(const Args& param, int i)
{
    return engine::EnumValue<ItemTypeEnum>(param.Text(i)).value_or(ItemTypeEnum::None);
}

bool isUnlocked(BuildingId building) { return bool(FarmMgr::S().GetAcitveBuilding(building)); }

bool hasLevel(UpgradeId upgrade, int level)
{
    const UpgradeItemData* const record = WorldInfoMgr::data().upgradeData.Find(upgrade);
    return record && record->level >= level;
}

bool isNodeSeen(const Args& param, int) { return bool(param.Record<UINodeFinder>(0).FindNode()); }

bool isStoreFilled(const Args& param, int)
{
    const WarehouseItemData* const stock =
        WorldInfoMgr::data().warehouseData.GetHouseItemData(param.Enum<BuildingId>(0), ItemOf(param, 1));
    return stock && param.Float(2) * float(stock->maxNum) <= float(stock->count());
}

// Not counting what the tutorial itself shows, nor what flies over everything.
bool isOnTop(const Args& param, int)
{
    static const std::vector<int> OVERLAYS{
        int(EngineUI::GuideHandPanel), int(EngineUI::HighlightMaskPanel), int(EngineUI::FloatMessagePanel),
        int(Panels::CircleMaskPanel),  int(Panels::GuideWordPanel),       int(Panels::GuideTalkPanel),
        int(Panels::GuideHumanPanel),  int(Panels::WorldTopUIPanel),      int(SDKUI::AdBannerPanel)};
    const int wanted = UIDataTable::PanelName2UIID(param.Text(0));
    return wanted >= 0 && UIMgr::S().FindTopPanel(OVERLAYS, false) == wanted;
}

// Nor does anybody speak while the camera shows something new.
bool areDialogsClosed(const Args&, int)
{
    return GameCamMgr::S().isWithPlayer() && !FarmMgr::S().hasNewPlaces() && UIMgr::S().openDialogs() == 0;
}

// What was once handed over counts for ever.
int HearOfHandOver(const Args& param, const Args& event, int)
{
    if (event.isFor(int(ItemOf(param, 0))))
        Marks::Set(Mark::HandedOver, param.Text(0));
    return 0;
}

int HearOfBoat(const Args& param, const Args& event, int before)
{
    return event.isFor(param.Int(0), 2) ? event.Int(1) : before;
}

void OpenForGood(Mark door, const Event<>& event)
{
    if (Marks::Set(door))
        Send(event);
}

// The first helper of the rock store brings the duel's button.
int HearOfHelper(const Args& param, const Args&, int)
{
    const auto& crews = WorldInfoMgr::data().employeeData.lstBuidlingEmp;
    if (std::ranges::none_of(crews, [&](const BuildingEmpData& crew) {
            return crew.buildingId == param.Enum<BuildingId>(0) && crew.empCount > 0;
        }))
        return 0;
    OpenForGood(Mark::DuelDoor, Events::OnBattleEntranceCanShow);
    return 1;
}

// Who has worn something after some chests may fight.
int HearOfEquipment(const Args&, const Args& event, int before)
{
    constexpr int ENOUGH = 4;
    if (event.size() == 0 || BattleInfoMgr::data().chestData.chestOpenCount <= ENOUGH)
        return before;
    OpenForGood(Mark::DuelStart, Events::OnBattleStartCanShow);
    return 1;
}

// A mission, and perhaps "true": then the player must have seen the daily gifts, too.
bool isMissionDone(const Args& param, int)
{
    auto& missions = WorldInfoMgr::data().guideMissionData;
    const GuideMissionRecord* const mission = missions ? missions->GetMissionById(param.Int(0)) : nullptr;
    const bool needsGift = engine::ParseBool(param.Text(1)).value_or(false);
    return mission && isComplete(*mission) && (!needsGift || Marks::Has(Mark::SignedIn));
}

enum class FarmGuideTriggerType { Unlock, Sell, Havest, LittleGameFinish, Event }; // the goals of FarmGuideCommand

int HearOfLittleGame(const Args& param, const Args& event, int before)
{
    const bool isOver = event.isFor(int(FarmGuideTriggerType::LittleGameFinish), 2);
    return isOver && event.Int(1) == int(ItemOf(param, 0)) ? 1 : before;
}

const TriggerKind TRIGGER_KINDS[] = {
    {{"EmptyTrigger", ""}, {}, [](const Args&, int) { return true; }},
    // Panels and their widgets
    {{"UINodeVisibleTrigger", "node"}, {Events::OnPanelUpdate}, &isNodeSeen},
    {{"UINodeVisibleCheckOldUserTrigger", "node"}, {Events::OnPanelUpdate}, &isNodeSeen, Watch::Always},
    {{"UINodeInvisibleTrigger", "node"},
     {Events::OnPanelUpdate},
     [](const Args& param, int) { return !isNodeSeen(param, 0); },
     Watch::Always},
    {{"TopPanelTrigger", "panel"}, {Events::OnPanelUpdate}, &isOnTop, Watch::Always},
    {{"SubUIClosedTrigger", ""}, {Events::OnPanelUpdate}, &areDialogsClosed, Watch::WhileReady},
    {{"SignCompleteTrigger", ""},
     {Events::OnCloseSignPanel},
     [](const Args&, int) { return Marks::Has(Mark::SignedIn); }},
    {{"LevelRewardGetTrigger", ""},
     {Events::OnGuideCommandEnd},
     [](const Args&, int) { return Marks::Has(Mark::LevelGift); }},
    // What the player has
    {{"ItemEnoughTrigger", "item whole"},
     {Events::OnPackItemStack, Events::OnPackItemAdd},
     [](const Args& param, int) { return PackMgr::S().GetPlayerPackItemCurrent(ItemOf(param, 0)) >= param.Long(1); }},
    {{"ItemEmptyTrigger", ""},
     {Events::OnPackItemStack, Events::OnPackItemAdd},
     [](const Args&, int) {
         const PackItemData* const pack = PackMgr::S().GetPlayerPackItemData();
         return pack && pack->IsPackEmpty();
     }},
    {{"PlayerCoinEnoughTrigger", "whole"},
     {Events::OnPackItemStack},
     [](const Args& param, int) { return PlayerInfoMgr::data().guideData.accumCoin >= param.Long(0); }},
    {{"PlayerPackCoinTrigger", "whole"},
     {Events::OnPackItemStack},
     [](const Args& param, int) { return PackMgr::S().GetPlayerPackItemCurrent(ItemTypeEnum::Coin) >= param.Long(0); }},
    {{"BuildingPayableTrigger", "building"},
     {Events::OnPackItemStack, Events::OnBuildingUnlock},
     [](const Args& param, int) { return NextPlace::SavingsFor(param.Enum<BuildingId>(0)).missing() == 0; }},
    {{"TownPayableTrigger", ""},
     {Events::OnPackItemStack},
     [](const Args&, int) {
         constexpr int FIRST = 0;
         const HometownBuildingInfoRecorder& house = HometownMgr::data().buildData.GetData(FIRST);
         return house.buildLvl == 0 && HometownMgr::CanPay(house);
     }},
    {{"UpgradePayableTrigger", "upgrade"},
     {Events::OnPackItemStack, Events::OnUpgradeInfo},
     [](const Args& param, int) {
         const auto upgrade = param.Enum<UpgradeId>(0);
         return hasLevel(upgrade, 2) || NextPlace::SavingsFor(upgrade).missing() == 0;
     }},
    // What stands and works in the world
    {{"BuildingUnlockTrigger", "building"},
     {Events::OnBuildingUnlock},
     [](const Args& param, int) { return isUnlocked(param.Enum<BuildingId>(0)); }},
    {{"WareHouseRateTrigger", "building item number"}, {Events::OnWarehouseDataUpdated}, &isStoreFilled},
    {{"WarehouseTrigger", "item"},
     {Events::OnGuideObjToWareHouse},
     [](const Args& param, int) { return Marks::Has(Mark::HandedOver, param.Text(0)); },
     Watch::UntilReady,
     &HearOfHandOver},
    {{"UpgradeInfoTrigger", "upgrade level"},
     {Events::OnUpgradeInfo},
     [](const Args& param, int) { return hasLevel(param.Enum<UpgradeId>(0), param.Int(1)); }},
    {{"EmpEmployedTrigger", "building upgrade level"},
     {Events::OnUpgradeInfo, Events::OnBuildingUnlock},
     [](const Args& param, int) {
         return isUnlocked(param.Enum<BuildingId>(0)) && hasLevel(param.Enum<UpgradeId>(1), param.Int(2));
     }},
    {{"ManagerUnlockTrigger", "building?"},
     {Events::OnMgrHire},
     [](const Args& param, int) {
         EmployeeData& people = WorldInfoMgr::data().employeeData;
         return param.Int(0) > 0 ? people.GetMgrData(param.Enum<BuildingId>(0)) != nullptr : !people.lstMgrData.empty();
     }},
    {{"BattleEntranceTrigger", "building"},
     {Events::OnBuildingHireNewWorker},
     [](const Args&, int heard) { return heard > 0; },
     Watch::UntilReady,
     &HearOfHelper},
    {{"BattleStartTrigger", ""},
     {Events::OnBattleEquipChanged},
     [](const Args&, int heard) { return heard > 0; },
     Watch::UntilReady,
     &HearOfEquipment},
    {{"BattleChestTokenTrigger", "whole"},
     {Events::OnBattleChestTokenUpdate},
     [](const Args& param, int) { return BattleInfoMgr::data().chestData.chestPiece >= param.Int(0); }},
    {{"BattleEquippedTrigger", ""},
     {Events::OnBattleEquipChanged},
     [](const Args&, int) { return !BattleInfoMgr::data().equipmentData.lstEquipments.empty(); }},
    // Aims
    {{"FinishMissionTrigger", "whole flag?"}, {Events::OnUpdateMissionVal, Events::OnCloseSignPanel}, &isMissionDone},
    {{"UnlockProcessTrigger", "whole"},
     {Events::OnProcessUpdate},
     [](const Args& param, int) { return UnlockProcessMgr::S().CurProcessId() == param.Int(0); }},
    // Boats
    {{"BoatEnoughTrigger", "building whole"},
     {Events::OnGuideBoatNum},
     [](const Args& param, int heard) { return heard >= param.Int(1); },
     Watch::UntilReady,
     &HearOfBoat},
    {{"GetBoatMoneyTrigger", ""},
     {Events::OnGuideGetBoatMoney},
     [](const Args&, int heard) { return heard > 1; },
     Watch::UntilReady,
     [](const Args&, const Args&, int before) { return before + 1; }}, // the first time is its start
    {{"LittleGameTrigger", "item"},                                    // which was won in it
     {Events::OnCheckFarmGuideStepFinish},
     [](const Args&, int heard) { return heard > 0; },
     Watch::UntilReady,
     &HearOfLittleGame},
};
} // namespace

std::string_view TriggerOfGoal(std::string_view goal)
{
    switch (engine::EnumValue<FarmGuideTriggerType>(goal).value_or(FarmGuideTriggerType(-1))) {
    case FarmGuideTriggerType::Unlock: return "BuildingUnlockTrigger"; // building
    case FarmGuideTriggerType::Sell: return "BoatEnoughTrigger";       // quay, pieces
    case FarmGuideTriggerType::Havest: return "ItemEnoughTrigger";     // item, pieces in his pack
    case FarmGuideTriggerType::LittleGameFinish: return "LittleGameTrigger";
    case FarmGuideTriggerType::Event: return "EventTrigger"; // enumeration, member
    }
    return "";
}

void RegisterTriggers()
{
    AddTrigger<DelayTrigger>({"DelayTrigger", "number"});
    AddTrigger<EventTrigger>({"EventTrigger", "events member"});
    AddTrigger<FarmGuideTrigger>({"FarmGuideTrigger", "goal place"});
    for (const TriggerKind& kind : TRIGGER_KINDS)
        AddTrigger<StateTrigger>(kind.word, &kind);
}
} // namespace game
