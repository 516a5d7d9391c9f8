#include <algorithm>

#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"
#include "framework/ui/UIMgr.h"
#include "game/buildings/FarmMgr.h"
#include "game/entities/PlayerAttention.h"
#include "game/goals/GuideMissionMgr.h"
#include "game/goals/NextPlace.h"
#include "game/goals/UnlockProcessMgr.h"
#include "game/hometown/HometownMgr.h"
#include "game/ids/events/Buildings.h"
#include "game/ids/events/Duel.h"
#include "game/ids/events/Gifts.h"
#include "game/ids/events/Goals.h"
#include "game/ids/events/Guide.h"
#include "game/ids/events/Packs.h"
#include "game/ids/events/Staff.h"
#include "game/ids/events/Stores.h"
#include "game/ids/events/Upgrades.h"
#include "game/ids/panels/Guide.h"
#include "game/ids/panels/World.h"
#include "game/records/BattleInfoMgr.h"
#include "game/records/PackMgr.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/SavedFlags.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tutorial/GuideParser.h"
#include "game/tutorial/GuideRegistry.h"
#include "game/tutorial/UINodeFinder.h"
#include "services/ads/SDKUI.h"

namespace game {
namespace {
// Most triggers check the game's state, and check it again after certain events.
//   UntilReady: reports once, as soon as it is ready, and then stops checking
//   WhileReady: reports after each event while it is ready
//   Always:     also reports that it is no longer ready, so the step pauses
enum class Watch { UntilReady, WhileReady, Always };

class StateTrigger : public ITrigger {
public:
    StateTrigger(std::vector<Key> events, std::function<bool()> look, Watch watch)
        : m_events(std::move(events)), m_look(std::move(look)), m_watch(watch)
    {}
    bool isReady() const override { return m_look(); }
    void Start(Run<> changed) override
    {
        m_Listener = std::move(changed);
        for (const Key event : m_events)
            ListenByKey(event, this, &StateTrigger::Check);
        Check();
    }
    void Stop() override { engine::InvalidateRefs(*this); } // removes its listeners
private:
    void Check()
    {
        if (!isReady() && m_watch != Watch::Always)
            return;
        if (m_watch == Watch::UntilReady)
            Stop();
        m_Listener();
    }

    const std::vector<Key> m_events;
    const std::function<bool()> m_look;
    const Watch m_watch;
    Run<> m_Listener;
};

// For conditions that can't be looked up: it becomes ready when SetReady is called.
class SignalledTrigger : public ITrigger {
public:
    explicit SignalledTrigger(std::function<void(SignalledTrigger& self)> begin) : m_begin(std::move(begin)) {}
    bool isReady() const override { return m_IsReady; }
    void Start(Run<> changed) override
    {
        m_Listener = std::move(changed);
        m_begin(*this);
    }
    void Stop() override { engine::InvalidateRefs(*this); }
    void Forget() { m_IsReady = false; } // discards an earlier SetReady
    void SetReady(bool isReady = true)
    {
        m_IsReady = isReady;
        if (!isReady)
            return;
        Stop(); // no more events needed
        m_Listener();
    }
private:
    const std::function<void(SignalledTrigger& self)> m_begin;
    Run<> m_Listener;
    bool m_IsReady = false;
};

// The parameters of `isReady` are read from the tables.
template <class F>
void AddTrigger(std::string_view word, std::vector<Key> events, F isReady, Watch watch = Watch::UntilReady)
{
    using Values = typename detail::Parameters<F>::type;
    GuideRegistry<ITrigger>::Add(word, [events, isReady, watch](GuideParams& params) {
        const auto look = [isReady, values = params.Take<Values>()] { return std::apply(isReady, values); };
        return std::make_unique<StateTrigger>(events, look, watch);
    });
}

// The same for a function that gets the trigger as first argument, and calls its SetReady.
template <class F> void AddTrigger(std::string_view word, F begin)
{
    using Values = typename detail::TupleTail<typename detail::Parameters<F>::type>::type;
    GuideRegistry<ITrigger>::Add(word, [begin](GuideParams& params) {
        return std::make_unique<SignalledTrigger>([begin, values = params.Take<Values>()](SignalledTrigger& self) {
            std::apply(begin, std::tuple_cat(std::tie(self), values));
        });
    });
}

// ---- conditions
bool isUnlocked(BuildingId building) { return bool(FarmMgr::S().GetAcitveBuilding(building)); }

bool hasLevel(WantedLevel wanted)
{
    const UpgradeItemData* const record = WorldInfoMgr::data().upgradeData.Find(wanted.upgrade);
    return record && record->level >= wanted.level;
}

bool isNodeSeen(const UINodeFinder& widget) { return bool(widget.FindNode()); }

bool isStoreFilled(BuildingId building, ItemTypeEnum item, float share)
{
    const WarehouseItemData* const stock = WorldInfoMgr::data().warehouseData.GetHouseItemData(building, item);
    return stock && share * float(stock->maxNum) <= float(stock->count());
}

// Ignores the panels of the tutorial, and overlays.
bool isOnTop(UIID panel)
{
    static const std::vector<int> OVERLAYS{
        int(EngineUI::GuideHandPanel), int(EngineUI::HighlightMaskPanel), int(EngineUI::FloatMessagePanel),
        int(Panels::CircleMaskPanel),  int(Panels::GuideWordPanel),       int(Panels::GuideTalkPanel),
        int(Panels::GuideHumanPanel),  int(Panels::WorldTopUIPanel),      int(SDKUI::AdBannerPanel)};
    return UIMgr::S().FindTopPanel(OVERLAYS, false) == int(panel);
}

bool hasItems(ItemTypeEnum item, std::int64_t count) { return PackMgr::S().GetPlayerPackItemCurrent(item) >= count; }

bool isPackEmpty()
{
    const PackItemData* const pack = PackMgr::S().GetPlayerPackItemData();
    return pack && pack->IsPackEmpty();
}

bool isTownPayable()
{
    constexpr int FIRST = 0;
    const HometownBuildingInfoRecorder& house = HometownMgr::data().buildData.GetData(FIRST);
    return house.buildLvl == 0 && HometownMgr::CanPay(house);
}

bool isUpgradePayable(UpgradeId upgrade)
{
    return hasLevel({upgrade, 2}) || NextPlace::SavingsFor(upgrade).missing() == 0;
}

bool hasManager(std::optional<BuildingId> building)
{
    EmployeeData& people = WorldInfoMgr::data().employeeData;
    return building ? people.GetMgrData(*building) != nullptr : !people.lstMgrData.empty();
}

// With needsGift, the player must have seen the daily gifts, too.
bool isMissionDone(int id, std::optional<bool> needsGift)
{
    auto& missions = WorldInfoMgr::data().guideMissionData;
    const GuideMissionRecord* const mission = missions ? missions->GetMissionById(id) : nullptr;
    return mission && isComplete(*mission) && (!needsGift.value_or(false) || SavedFlags::Has(SavedFlag::SignedIn));
}

// ---- events
void UnlockOnce(SavedFlag flag, const Event<>& event)
{
    if (SavedFlags::Set(flag))
        Send(event);
}

// The first worker of the rock store unlocks the duel's button.
void WaitForFirstWorker(SignalledTrigger& self, BuildingId store)
{
    const auto look = [&self, store] {
        const auto& crews = WorldInfoMgr::data().employeeData.lstBuidlingEmp;
        if (std::ranges::none_of(
                crews, [store](const BuildingEmpData& crew) { return crew.buildingId == store && crew.empCount > 0; }))
            return;
        UnlockOnce(SavedFlag::DuelDoor, Events::OnBattleEntranceCanShow);
        self.SetReady();
    };
    Listen(Events::OnBuildingHireNewWorker, &self, look);
    look();
}

// Unlocks the start of duels when the player changes equipment after opening some chests.
void WaitForEquipment(SignalledTrigger& self)
{
    Listen(Events::OnBattleEquipChanged, &self, [&self] {
        constexpr int ENOUGH = 4;
        if (BattleInfoMgr::data().chestData.chestOpenCount <= ENOUGH)
            return;
        UnlockOnce(SavedFlag::DuelStart, Events::OnBattleStartCanShow);
        self.SetReady();
    });
}

// Goods that were handed over once count for ever.
void WaitForDelivery(SignalledTrigger& self, ItemTypeEnum item)
{
    const std::string name(engine::EnumName(item));
    Listen(Events::OnGuideObjToWareHouse, &self, [&self, item, name](ItemTypeEnum given) {
        if (given != item)
            return;
        SavedFlags::Set(SavedFlag::HandedOver, name);
        self.SetReady();
    });
    if (SavedFlags::Has(SavedFlag::HandedOver, name))
        self.SetReady();
}

enum class FarmGuideTriggerType { Unlock, Sell, Havest, LittleGameFinish, Event }; // the goals of FarmGuideCommand

void WaitForMiniGame(SignalledTrigger& self, ItemTypeEnum prize)
{
    Listen(Events::OnCheckFarmGuideStepFinish, &self, [&self, prize](int goal, ItemTypeEnum won) {
        if (goal == int(FarmGuideTriggerType::LittleGameFinish) && won == prize)
            self.SetReady();
    });
}

// Uses real time: the game's speed affects how people work, but not how fast players read.
void WaitForTime(SignalledTrigger& self, std::optional<float> seconds)
{
    self.Forget();
    Timer::S().Post2Really({&self, [&self] { self.SetReady(); }}, seconds.value_or(0));
}

void WaitForEvent(SignalledTrigger& self, NamedEvent event)
{
    ListenByKey(event.key, &self, [&self] { self.SetReady(); });
}

void AddTriggersOfPanels()
{
    const std::vector<Key> PANELS{Events::OnPanelUpdate};
    const auto isHidden = [](const UINodeFinder& widget) { return !isNodeSeen(widget); };
    AddTrigger("UINodeVisibleTrigger", PANELS, &isNodeSeen);
    AddTrigger("UINodeVisibleCheckOldUserTrigger", PANELS, &isNodeSeen, Watch::Always);
    AddTrigger("UINodeInvisibleTrigger", PANELS, isHidden, Watch::Always);
    AddTrigger("TopPanelTrigger", PANELS, &isOnTop, Watch::Always);
    AddTrigger("SubUIClosedTrigger", PANELS, &PlayerAttention::isOnIsland, Watch::WhileReady);
    AddTrigger("SignCompleteTrigger", {Events::OnCloseSignPanel}, [] { return SavedFlags::Has(SavedFlag::SignedIn); });
    AddTrigger("LevelRewardGetTrigger", {Events::OnGuideCommandEnd},
               [] { return SavedFlags::Has(SavedFlag::LevelGift); });
}

void AddTriggersOfPack()
{
    const std::vector<Key> COUNTERS{Events::OnPackItemStack}, PACK{Events::OnPackItemStack, Events::OnPackItemAdd};
    AddTrigger("ItemEnoughTrigger", PACK, &hasItems);
    AddTrigger("ItemEmptyTrigger", PACK, &isPackEmpty);
    AddTrigger("PlayerPackCoinTrigger", COUNTERS,
               [](std::int64_t count) { return hasItems(ItemTypeEnum::Coin, count); });
    AddTrigger("PlayerCoinEnoughTrigger", COUNTERS,
               [](std::int64_t count) { return PlayerInfoMgr::data().guideData.accumCoin >= count; });
    AddTrigger("BuildingPayableTrigger", {Events::OnPackItemStack, Events::OnBuildingUnlock},
               [](BuildingId building) { return NextPlace::SavingsFor(building).missing() == 0; });
    AddTrigger("UpgradePayableTrigger", {Events::OnPackItemStack, Events::OnUpgradeInfo}, &isUpgradePayable);
    AddTrigger("TownPayableTrigger", COUNTERS, &isTownPayable);
}

void AddTriggersOfWorld()
{
    AddTrigger("BuildingUnlockTrigger", {Events::OnBuildingUnlock}, &isUnlocked);
    AddTrigger("WareHouseRateTrigger", {Events::OnWarehouseDataUpdated}, &isStoreFilled);
    AddTrigger("WarehouseTrigger", &WaitForDelivery);
    AddTrigger("UpgradeInfoTrigger", {Events::OnUpgradeInfo}, &hasLevel);
    AddTrigger("EmpEmployedTrigger", {Events::OnUpgradeInfo, Events::OnBuildingUnlock},
               [](BuildingId building, WantedLevel wanted) { return isUnlocked(building) && hasLevel(wanted); });
    AddTrigger("ManagerUnlockTrigger", {Events::OnMgrHire}, &hasManager);
    AddTrigger("BoatEnoughTrigger", [](SignalledTrigger& self, BuildingId quay, int count) {
        Listen(Events::OnGuideBoatNum.For(quay), &self, [&self, count](int aboard) { self.SetReady(aboard >= count); });
    });
    AddTrigger("GetBoatMoneyTrigger", [](SignalledTrigger& self) {
        self.Forget();
        Listen(Events::OnGuideGetBoatMoney, &self, [&self] { self.SetReady(); });
    });
}

void AddTriggersOfGoals()
{
    AddTrigger("FinishMissionTrigger", {Events::OnUpdateMissionVal, Events::OnCloseSignPanel}, &isMissionDone);
    AddTrigger("UnlockProcessTrigger", {Events::OnProcessUpdate},
               [](int step) { return UnlockProcessMgr::S().CurProcessId() == step; });
    AddTrigger("BattleEntranceTrigger", &WaitForFirstWorker);
    AddTrigger("BattleStartTrigger", &WaitForEquipment);
    AddTrigger("BattleChestTokenTrigger", {Events::OnBattleChestTokenUpdate},
               [](int count) { return BattleInfoMgr::data().chestData.chestPiece >= count; });
    AddTrigger("BattleEquippedTrigger", {Events::OnBattleEquipChanged},
               [] { return !BattleInfoMgr::data().equipmentData.lstEquipments.empty(); });
    AddTrigger("LittleGameTrigger", &WaitForMiniGame);
}
} // namespace

std::string_view TriggerOfGoal(std::string_view goal)
{
    switch (engine::EnumValue<FarmGuideTriggerType>(goal).value_or(FarmGuideTriggerType(-1))) {
    case FarmGuideTriggerType::Unlock: return "BuildingUnlockTrigger"; // building
    case FarmGuideTriggerType::Sell: return "BoatEnoughTrigger";       // quay, pieces
    case FarmGuideTriggerType::Havest: return "ItemEnoughTrigger";     // item, pieces in the player's pack
    case FarmGuideTriggerType::LittleGameFinish: return "LittleGameTrigger";
    case FarmGuideTriggerType::Event: return "EventTrigger"; // enumeration, member
    }
    return "";
}

void RegisterTriggers()
{
    AddTrigger("EmptyTrigger", {}, [] { return true; });
    AddTrigger("DelayTrigger", &WaitForTime);
    AddTrigger("EventTrigger", &WaitForEvent);
    GuideRegistry<ITrigger>::Add("FarmGuideTrigger", [](GuideParams& params) { // the goal's own trigger
        const auto [goal] = params.Take<std::tuple<GuideGoal>>();
        return goal.reached ? goal.reached()
                            : std::make_unique<StateTrigger>(
                                  std::vector<Key>(), [] { return false; }, Watch::UntilReady);
    });
    AddTriggersOfPanels();
    AddTriggersOfPack();
    AddTriggersOfWorld();
    AddTriggersOfGoals();
}
} // namespace game
