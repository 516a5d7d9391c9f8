#pragma once
#include <vector>

#include "framework/Engine.h"
#include "game/records/BattleData.h"

namespace game {
struct TDBattleEquipAttrConf;

// The duel's chests. Each holds one piece of equipment, which the player wears, or swaps for stars and tokens like the
// one that it replaces. Tokens make the next chests better.
class BattleChests {
public:
    std::vector<int> lstUnlockParts() const; // the parts that a chest may hold now
    bool OpenChest();                        // false: none left, or nothing to find; then none is spent
    const BattleEquipmentInfoRecorder& foundEquipment() const; // part 0: none waits for the player's choice
    void TakeEquipment();
    void GiveUpEquipment();

    bool BuyChests();      // for gems; false: too few of them
    bool WatchForChests(); // for an advert; false: no more today

    bool isChestUpable() const;
    bool StartChestUpgrade();    // for tokens; false: it isn't upable
    bool FinishChestUpgrade();   // for gems; false: too few of them
    void WatchForChestUpgrade(); // half an hour less for an advert

    static engine::Color GetBattleEquipQualityColor(int quality);
    static int GetEquipSellPiece(const TDBattleEquipAttrConf& row, int quality);
    static int GetRealAttrByVary(int value, float ratio); // up to this share more or less
};
} // namespace game
