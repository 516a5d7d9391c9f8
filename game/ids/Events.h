#pragma once
#include <map>
#include <string>

#include "framework/core/EngineEventID.h"
#include "game/ids/EventID.h"
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
class RoleWorkerCtrller;
class ShopBuildingCtrller;
class VehicleCtrller;
enum class RoleStateEnum;
struct CustomerRequire;
struct UnstackableItemData;

// What the game tells, and what comes with it. Somebody in the world is meant by the number of his entity.
namespace Events {
using Entity = int;
using std::optional, std::string;

// ---- the game and its maps
inline constexpr Event<> OnFirstPlayGame{EventID::OnFirstPlayGame}; // the first world of this start stands
inline constexpr Event<> OnSceneLoaded{EventID::OnSceneLoaded};
inline constexpr Event<> OnGameLoaded{EventID::OnGameLoaded};
inline constexpr Event<> OnMapBtnClick{EventID::OnMapBtnClick};     // the player leaves for the next map
inline constexpr Event<> OnDoMapTeleport{EventID::OnDoMapTeleport}; // the old world goes now
inline constexpr Event<> OnStartLoading{EventID::OnStartLoading};
inline constexpr Event<> OnEndLoading{EventID::OnEndLoading};
inline constexpr Event<> OnNewDay{EventID::OnNewDay};

// ---- goods and money
inline constexpr Event<RoleId, ItemTypeEnum, std::int64_t> OnPackItemStack{EventID::OnPackItemStack}; // pack, change
// Pack; 1 for a piece that came, -1 for one that left: from which place, and for whom.
inline constexpr Event<RoleId, int, optional<int>, optional<Entity>, optional<UnstackableItemData>> OnPackItemAdd{
    EventID::OnPackItemAdd};
inline constexpr Event<RoleId> OnPackMaxAdd{EventID::OnPackMaxAdd};
// The store's piece, whether it came, and who has taken it. Without a piece only the store's size has changed.
inline constexpr Event<BuildingId, optional<UnstackableItemData>, optional<bool>, optional<Entity>>
    OnWarehouseDataUpdated{EventID::OnWarehouseDataUpdated};
inline constexpr Event<BuildingId> OnWarehouseChange{EventID::OnWarehouseChange}; // it keeps another kind of goods
// A model flies to him.
inline constexpr Event<Entity, Ref<SceneObject>> OnWarehouseObj2Entity{EventID::OnWarehouseObj2Entity};
// From a pack.
inline constexpr Event<Entity, Ref<SceneObject>, UnstackableItemData> OnObj2Entity{EventID::OnObj2Entity};
inline constexpr Event<Vec3, ItemTypeEnum> OnFlyCoinToPos{EventID::OnFlyCoinToPos};
inline constexpr Event<ItemTypeEnum> OnFactoryProd{EventID::OnFactoryProd};

// ---- buildings and upgrades
inline constexpr Event<Entity, BuildingId> OnBuildingUnlock{EventID::OnBuildingUnlock};
inline constexpr Event<Ref<ShopBuildingCtrller>> OnBuildingActivate{EventID::OnBuildingActivate};
inline constexpr Event<UpgradeId> OnAddedUpgradeItem{EventID::OnAddedUpgradeItem};
inline constexpr Event<UpgradeId, std::int64_t> OnUpgradeInfo{EventID::OnUpgradeInfo}; // and what it has cost
inline constexpr Event<> OnUpdateUpgradeHand{EventID::OnUpdateUpgradeHand}; // the tutorial's hand points elsewhere
// How many.
inline constexpr Event<BuildingId, UpgradeId, int> OnBuildingHireNewWorker{EventID::OnBuildingHireNewWorker};
inline constexpr Event<BuildingId, Ref<RoleWorkerCtrller>> OnBuildingEmpLoaded{EventID::OnBuildingEmpLoaded};
inline constexpr Event<std::map<BuildingId, int>> OnMgrHire{EventID::OnMgrHire}; // tickets for each manager
inline constexpr Event<BuildingId> OnMgrUpgrade{EventID::OnMgrUpgrade};

// ---- whoever walks
// The whole body, or the arms.
inline constexpr Event<Entity, bool, RoleStateEnum> OnRoleChangeState{EventID::OnRoleChangeState};
inline constexpr Event<Entity, RoleStateEnum> OnRoleEnterWorkState{EventID::OnRoleEnterWorkState};
inline constexpr Event<Entity, bool> OnRoleTriggerSet{EventID::OnRoleTriggerSet}; // whether he strikes all in reach
inline constexpr Event<Entity> OnRoleChopHit{EventID::OnRoleChopHit};
inline constexpr Event<Entity> OnNothingToChop{EventID::OnNothingToChop};
inline constexpr Event<Entity> OnRoleCheckOver{EventID::OnRoleCheckOver};
inline constexpr Event<Entity> OnSoilInteractive{EventID::OnSoilInteractive};       // he has harvested
inline constexpr Event<Entity, int, int> OnFarmerHarvest{EventID::OnFarmerHarvest}; // how many, of which crop
inline constexpr Event<Entity, bool> OnRoleActiveRide{EventID::OnRoleActiveRide};
inline constexpr Event<Entity, bool> OnRoleRide{EventID::OnRoleRide}; // he has mounted or dismounted
// Has he got a carrier, and where.
inline constexpr Event<Entity, bool, Vec3> OnUpdatePackPoint{EventID::OnUpdatePackPoint};
inline constexpr Event<bool> OnPlayerRide{EventID::OnPlayerRide}; // the player may, or must walk
inline constexpr Event<> OnPlayerToggleBike{EventID::OnPlayerToggleBike};
// Seat; true and the prop.
inline constexpr Event<Ref<SceneObject>, optional<bool>, optional<Ref<SceneObject>>> OnRoleSit{EventID::OnRoleSit};
inline constexpr Event<float, Vec3> OnRoleJump{EventID::OnRoleJump}; // how high, and which way
inline constexpr Event<Ref<SceneObject>> OnRoleStandUp{EventID::OnRoleStandUp};

// ---- nature, boats, trucks and customers
inline constexpr Event<> OnRainForceGrow{EventID::OnRainForceGrow};
inline constexpr Event<int> UpdateSoilGroupState{EventID::UpdateSoilGroupState}; // crop
inline constexpr Event<> OnBoatArrive{EventID::OnBoatArrive};
inline constexpr Event<> OnVehicleGo{EventID::OnVehicleGo}; // a boat or truck leaves with its load
inline constexpr Event<BuildingId, Ref<VehicleCtrller>> OnVehicleReached{EventID::OnVehicleReached};
inline constexpr Event<CustomerRequire> OnCustomerRequire{EventID::OnCustomerRequire};
// What he got.
inline constexpr Event<Entity, int, ItemTypeEnum> OnCustomerRequireComplete{EventID::OnCustomerRequireComplete};

// ---- aims
inline constexpr Event<int> OnUpdateMissionVal{EventID::OnUpdateMissionVal}; // mission; 0 for all
inline constexpr Event<int> OnUpdateMissionId{EventID::OnUpdateMissionId};   // mission: it has been paid
inline constexpr Event<int> OnTaskHandled{EventID::OnTaskHandled};           // task
inline constexpr Event<int> OnTaskRewarded{EventID::OnTaskRewarded};         // task
inline constexpr Event<bool> OnTaskCanReward{EventID::OnTaskCanReward};
inline constexpr Event<> OnProcessUpdate{EventID::OnProcessUpdate};
// Enough upgrades were bought for it.
inline constexpr Event<BuildingId> OnUnlockProcessItem{EventID::OnUnlockProcessItem};
inline constexpr Event<> OnMapExpUpdated{EventID::OnMapExpUpdated};
inline constexpr Event<> OnAddLevel{EventID::OnAddLevel};
inline constexpr Event<> OnUpdateLevelProcess{EventID::OnUpdateLevelProcess};

// ---- gifts, shop and adverts
inline constexpr Event<> CheckSignable{EventID::CheckSignable}; // a good moment for the daily gift
inline constexpr Event<> OnDoSign{EventID::OnDoSign};
inline constexpr Event<> OnSignReset{EventID::OnSignReset};
inline constexpr Event<> OnCloseSignPanel{EventID::OnCloseSignPanel};
inline constexpr Event<> OnDailyBonusUpdate{EventID::OnDailyBonusUpdate};
inline constexpr Event<> OnUpdateShopFree{EventID::OnUpdateShopFree};
inline constexpr Event<> OnUpdateGemAddTime{EventID::OnUpdateGemAddTime};
inline constexpr Event<> OnUpdateQuickTime{EventID::OnUpdateQuickTime};
inline constexpr Event<> OnUpdateBoostAddTime{EventID::OnUpdateBoostAddTime};
inline constexpr Event<bool> OnBoostStateChange{EventID::OnBoostStateChange}; // is it on
inline constexpr Event<> OnUpdateSubscribe{EventID::OnUpdateSubscribe};
inline constexpr Event<string> OnGiftBagPurchased{EventID::OnGiftBagPurchased};                 // product
inline constexpr Event<string, Vec3> OnClickExchangeItemHint{EventID::OnClickExchangeItemHint}; // text, place
inline constexpr Event<> OnShopRewardOver{EventID::OnShopRewardOver};
inline constexpr Event<> OnAdPlayed{EventID::OnAdPlayed};
inline constexpr Event<bool> OnFreqAdLocked{EventID::OnFreqAdLocked}; // do adverts for a reward pause

// ---- tutorial
// Step: somebody in the world shows its way.
inline constexpr Event<int> OnGuideCommandStart{EventID::OnGuideCommandStart};
inline constexpr Event<optional<int>> OnGuideCommandEnd{EventID::OnGuideCommandEnd}; // step, when one was asked for
inline constexpr Event<> OnGuideChopDown{EventID::OnGuideChopDown};
inline constexpr Event<> OnGuideChopOver{EventID::OnGuideChopOver};
inline constexpr Event<ItemTypeEnum> OnGuideObjToWareHouse{EventID::OnGuideObjToWareHouse};
inline constexpr Event<> OnGuideBoatCome{EventID::OnGuideBoatCome};              // the tutorial calls a boat
inline constexpr Event<BuildingId, int> OnGuideBoatNum{EventID::OnGuideBoatNum}; // pieces aboard
inline constexpr Event<> OnGuideGetBoatMoney{EventID::OnGuideGetBoatMoney};
inline constexpr Event<> OnClickGuideBtn{EventID::OnClickGuideBtn};
// A button without a fixed place, such as one in a list: the tutorial lights it, or waits for its tap.
inline constexpr Event<Ref<SceneObject>> OnSetHighlightUI{EventID::OnSetHighlightUI};
inline constexpr Event<Ref<SceneObject>> OnSetGuideButton{EventID::OnSetGuideButton};

// ---- hometown
inline constexpr Event<ItemTypeEnum> OnHometownResUpdated{EventID::OnHometownResUpdated};
inline constexpr Event<int> OnHometownBuildingProd{EventID::OnHometownBuildingProd};             // lane
inline constexpr Event<int> OnHometownBuildingUpgrade{EventID::OnHometownBuildingUpgrade};       // lane
inline constexpr Event<int> OnHometownBuildingTakeReward{EventID::OnHometownBuildingTakeReward}; // lane

// ---- duel
inline constexpr Event<> OnBattleEntranceCanShow{EventID::OnBattleEntranceCanShow};
inline constexpr Event<> OnBattleStartCanShow{EventID::OnBattleStartCanShow};
inline constexpr Event<> OnBattleStartConfirm{EventID::OnBattleStartConfirm};
inline constexpr Event<> OnBattleRoleLoaded{EventID::OnBattleRoleLoaded}; // one of the two stands there
inline constexpr Event<int> OnBattleChopHit{EventID::OnBattleChopHit};    // who has struck: 0 the player, 1 his rival
inline constexpr Event<int> OnBattleRoleActioned{EventID::OnBattleRoleActioned};     // whose turn is over
inline constexpr Event<int> OnClickBattleEquipItem{EventID::OnClickBattleEquipItem}; // which part of the gear
inline constexpr Event<> OnBattlePlayerLvlUp{EventID::OnBattlePlayerLvlUp};
inline constexpr Event<> OnBattleRankUpdate{EventID::OnBattleRankUpdate};
inline constexpr Event<int> OnBattleChestCountUpdate{EventID::OnBattleChestCountUpdate}; // how many were won
inline constexpr Event<> OnBattleChestTokenUpdate{EventID::OnBattleChestTokenUpdate};
// Stars and tokens for the old piece.
inline constexpr Event<int, int> OnBattleEquipChanged{EventID::OnBattleEquipChanged};
inline constexpr Event<int, int> OnBattleEquipDestroyed{EventID::OnBattleEquipDestroyed}; // the same
} // namespace Events
} // namespace game
