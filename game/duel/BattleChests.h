#pragma once
#include <vector>

#include "framework/Engine.h"
#include "game/records/BattleData.h"

namespace game {
struct TDBattleEquipAttrConf;

// The duel's chests. Each holds one piece of equipment, which the player wears or exchanges for stars and tokens. A
// piece that is replaced gets exchanged as well. Tokens make future chests better.
class BattleChests {
public:
    std::vector<int> lstUnlockParts() const; // the parts that a chest may hold now
    bool OpenChest();                        // false: none left, or nothing to find; no chest is spent
    const BattleEquipmentInfoRecorder& foundEquipment() const; // part 0: no piece is waiting for a decision
    void TakeEquipment();
    void DiscardEquipment();

    bool BuyChests();        // for gems; false: too few of them
    bool WatchAdForChests(); // for an ad, which counts even if it is closed early; false: no more today

    bool canUpgradeChest() const;
    bool StartChestUpgrade();      // for tokens; false: !canUpgradeChest()
    bool FinishChestUpgrade();     // for gems; false: too few of them
    void WatchAdForChestUpgrade(); // an ad saves half an hour

    static engine::Color GetBattleEquipQualityColor(int quality);
    static int GetEquipSellPiece(const TDBattleEquipAttrConf& row, int quality);
    static int GetRealAttrByVary(int value, float ratio); // varies the value by up to this share
};
} // namespace game
