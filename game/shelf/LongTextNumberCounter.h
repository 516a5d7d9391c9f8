#pragma once
#include <cstdint>

#include "engine/scene/Routine.h"
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
// Rolls a large number to the next one in even steps, in its short form: "1.2M". It takes the text of its own object unless
// the template names another.
class LongTextNumberCounter : public Component {
    COMPONENT(LongTextNumberCounter, Component, m_Text, m_CountFPS, m_TickDuration)
public:
    std::int64_t value() const { return m_Value; } // what it rolls to
    void SetValue(std::int64_t value);
    void InitValue(std::int64_t value) { m_Value = value; } // the text stays
protected:
    void OnCreate() override;
private:
    Routine CountText(std::int64_t from, std::int64_t to);

    Maybe<engine::Text> m_Text;
    int m_CountFPS = 30;      // steps a second
    float m_TickDuration = 1; // seconds of a roll
    std::int64_t m_Value = 0;
    Routine m_Counting;
};
} // namespace game
