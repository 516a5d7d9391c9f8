#pragma once
#include "engine/assets/Sprite.h"
#include "framework/Engine.h"

namespace game {
enum class TransTxtPostType { None, ToUpper, ToLower, Capital1st, Capital1stAny };

// A text in the player's language, by its key. It changes when the language does.
class AutoTranslation : public Component {
    COMPONENT(AutoTranslation, Component, m_Key, m_Type, m_Value)
public:
    void SetKey(std::string key) { SetKeyValue(std::move(key), {}); }
    void SetKeyValue(std::string key, std::vector<std::string> values);
    const std::string& sKey() const { return m_Key; }

    virtual void Translate();
    static void ReTranslationAll(); // all there are: in the world and on panels, hidden ones too
protected:
    void OnCreate() override { Translate(); }
    std::string Translated() const;
private:
    std::string m_Key;
    TransTxtPostType m_Type = TransTxtPostType::None;
    std::vector<std::string> m_Value; // for "{0}" in the text
};

// Shows the child that bears the name of the player's language, "de", or else the first one: for panels that open
// before the tables are read.
class LanguageSwitch : public Component {
    COMPONENT(LanguageSwitch, Component)
protected:
    void OnCreate() override;
};
} // namespace game
