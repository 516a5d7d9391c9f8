#pragma once
#include <deque>
#include <string>
#include <vector>

#include "framework/Engine.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
// Checks that players never pay without knowing it. Coins, gems and tickets may only be spent if the tapped widget
// showed the price when the player decided to tap, or if the player stands on a pad with that price. Each decision
// yields a gift only once. A second tap on the same point isn't a new decision, even if another button is there
// by then.
class PaymentChecker : public engine::Object {
public:
    explicit PaymentChecker(const std::deque<std::string>& recentActions); // for failure messages

    void OnDecision(const Ref<SceneObject>& button);    // null if no button is tapped
    void OnRepeatedTap(const Ref<SceneObject>& button); // the button that is there now
    std::string RecentActions() const;                  // the last texts seen and the recent actions
private:
    struct Decision {
        Ref<SceneObject> button; // may be destroyed by now
        bool isOnNothing;
        std::string words; // on the button or beside it
        double time;
        std::vector<ItemTypeEnum> paid;
    };
    struct Gift {
        ItemTypeEnum type;
        std::int64_t count;
        bool operator==(const Gift&) const = default;
    };

    void OnChange(ItemTypeEnum type, std::int64_t change);
    bool wasPriceShown(ItemTypeEnum type, std::int64_t price);
    void CheckForDuplicateGifts();

    const std::deque<std::string>& m_recentActions;
    std::deque<Decision> m_decisions; // newest first
    std::vector<Gift> m_gifts;        // since the last decision
    std::int64_t m_earned = 0;
};
} // namespace game
