#include "game/ids/UnusedEvents.h"

#include <algorithm>

#include "game/ids/EventID.h"

namespace game {
// Grouped by the feature they are for. All other events are declared in game/ids/events; an event moves there as soon
// as it is sent.
bool isUnused(EventID event)
{
    using enum EventID;
    // clang-format off
    static constexpr EventID UNUSED[] = {
        // Animals, fishing and mini-games
        OnZooFollowCamState, UpdateZooCollectState, OnZooRewardsGet, OnClick2Fish, OnFishBindHook,
        OnFishHideHook, OnClick2GetFish, OnLittleGameTouchStart, OnLittleGameTouchDown, OnLittleGameTouchUp,
        OnLittleGameOver, OnLittleGameProgressAdd, OnLittleGameUnFinishQuit, OnShowLittleGuideUI,
        OnShowLittleCloseBtn, UpdateZooCollectCountDown, OnZooTipsClicked, ForceChangeZooCollectState,
        OnHideZooCollectTip, OnEmpChickEgg, OnGetAllZooCollect,
        // Land and fields that are worked by hand
        OnLandUnlock, OnLandUnlockUI, OnActvityLandReady, OnActvityLandGaming, OnActvityLandHarvest,
        OnActvityLandOver, OnShakeApple, OnClick2Idle,
        OnClick2Collect, OnClick2Shake, UnlockNewSoilLand, OnUpdateChopItemState, OnUpdateChopItemChopCount,
        OnGetSupply,
        // Workers who get tired, separate exits, workshops that take orders
        OnWarehouseSupply, OnWarehouseCanTakeout, OnEmpGoToExit, UnlockNewEmp, UpdateEmpPlace, OnEmpHired,
        EmpPowerRecoverState, UpdatePowerValue, RecylePlayerPack, GetSellCoins, GetPackFromStore,
        OnRoleExitState, OnRoleStartPath, OnFactoryProdCancel, OnFactoryProdItemOrder, OnFactoryStartProducing,
        OnFactoryUpgrade, OnFactoryProduceOver, OnFactoryGlobalTick, OnAddFactoryIncom,
        // A city with pets, books, an exchange and decoration
        OnUpdateEquip, OnUnlockEquip, OnUpdateBagExtraChance, OnUpdateBagDailyChance, OnUpdateBagRecoverTime,
        OnUpdateDecoPiece, OnUpdateDecoLevel, OnUpgradeBigHouse, OnCompleteOrderBoat, OnCompleteChristmas,
        OnQuestionIndexUpdate, OnUnlockSale, OnUnlockCity, OnUnlockHatBuilding, OnUnlockHandBook,
        OnSellPropCount, OnAddNewHandBook, OnUpdateHandBookVal, GetExtraBag, OnUpdateExchangeTime,
        OnUpdateExchangeItem, OnUnlockPet, OnUnlockExchange, OnDoExchange, OnUnlockParkItem,
        // Obsolete: replaced by other events, such as OnPackItemStack for each kind of coin
        OnTableReloaded, OnUpdateGameCoin, OnUpdateGameRp, OnTokenFlyOver, OnCoinAdd, OnGemAdd, OnMudAdd,
        OnExpAdd, OnExpAddAnim, OnLevelAdd, OnLevelAddAnim, OnLevelUpRewards, OnWarehouseFull, OnVehicleGoOver,
        OnDailyBonusGet, OnDailyBonusTick, OnPanelClose, OnTaskTrigger, OnTaskRewardRequested, OnWarehouseShow,
        OnHometownCanShow, OnHometownProdClick, OnHometownLineClick, OnWareHouseClicked, OnOpenUpgrade,
        OnUpdateBuffTime, OnUpdateBuffState, OnUpdateAdTickets, OnRenderRole, OnCheckShopCanClose,
        OnBattleChestLvlUpdate, ExitBattle,
    };
    // clang-format on
    return std::ranges::find(UNUSED, event) != std::end(UNUSED);
}
} // namespace game
