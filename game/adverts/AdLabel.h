#pragma once
#include <string>

#include "framework/Engine.h"

namespace game {
// What stands on a button that plays an advert: a text by its key, with a film before it, or with the ticket that pays.
// Whoever has bought his way out of all adverts sees neither.
class AdLabel : public Component {
    COMPONENT(AdLabel, Component, m_Key)
public:
    static std::string Marked(std::string_view text);
    void Say(std::string text); // with numbers, instead of that by its key
protected:
    void OnCreate() override;
    void OnEnable() override;
private:
    std::string m_Key = "Upgrade_free", m_text;
};

// On what speaks of adverts or sells a way around them: whoever has bought his way out of all doesn't find it any more.
class AdNotice : public Component {
    COMPONENT(AdNotice, Component)
protected:
    void OnCreate() override;
    void OnEnable() override;
};
} // namespace game
