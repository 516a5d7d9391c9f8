#pragma once
#include <string>

#include "framework/Engine.h"

namespace game {
// The label of a button that plays an ad. The icon in front of the text is a film, or the ticket that pays for it.
// Players who have paid to remove all ads see no icon.
class AdLabel : public Component {
    COMPONENT(AdLabel, Component, m_Key)
public:
    static std::string Marked(std::string_view text);
    void SetLabel(std::string text); // replaces the text of m_Key, for example with one that contains numbers
protected:
    void OnCreate() override;
    void OnEnable() override;
private:
    std::string m_Key = "Upgrade_free", m_text;
};

// For everything that mentions ads or sells ways to avoid them. Hides it from players who have paid to remove all ads.
class AdNotice : public Component {
    COMPONENT(AdNotice, Component)
protected:
    void OnCreate() override;
    void OnEnable() override;
};
} // namespace game
