#pragma once
#include <deque>
#include <string>
#include <vector>

#include "framework/Engine.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
// Looks into the player's purse while somebody taps. Coins, gems and tickets leave it only when he has agreed: the price
// stood on what he tapped when he decided to, or he stands on a pad that wants as much. And one decision brings a gift once.
// A second tap on the same spot is none: whatever lies there by then, he means what he saw.
class Consent : public engine::Object {
public:
    explicit Consent(const std::deque<std::string>& diary); // what he has done, for whoever reads a failure

    void Decide(const Ref<SceneObject>& button);   // absent: he taps on nothing
    void TapAgain(const Ref<SceneObject>& button); // what lies there by now
    std::string Story() const;                     // what he saw last, and did
private:
    struct Decision {
        Ref<SceneObject> button; // which may have gone since
        bool isOnNothing;
        std::string words; // on it, or beside it
        double time;
        std::vector<ItemTypeEnum> paid;
    };
    struct Gift {
        ItemTypeEnum type;
        std::int64_t count;
        bool operator==(const Gift&) const = default;
    };

    void OnChange(ItemTypeEnum type, std::int64_t change);
    bool hasAgreed(ItemTypeEnum type, std::int64_t price);
    void CompareGifts();

    const std::deque<std::string>& m_diary;
    std::deque<Decision> m_decisions; // the youngest first
    std::vector<Gift> m_gifts;        // since he decided last
    std::int64_t m_earned = 0;
};
} // namespace game
