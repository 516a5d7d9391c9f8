#pragma once
#include "engine/assets/Sprite.h"
#include "framework/Engine.h"

namespace game {
enum class TransTxtPostType { None, ToUpper, ToLower, Capital1st, Capital1stAny };

// Shows the text of a key in the player's language, and updates when the language changes.
class AutoTranslation : public Component {
    COMPONENT(AutoTranslation, Component, m_Key, m_Type, m_Value)
public:
    void SetKey(std::string key) { SetKeyValue(std::move(key), {}); }
    void SetKeyValue(std::string key, std::vector<std::string> values);
    const std::string& sKey() const { return m_Key; }

    virtual void Translate();
    static void ReTranslationAll(); // every one in the world and on panels, even hidden ones
protected:
    void OnCreate() override { Translate(); }
    std::string Translated() const;
private:
    std::string m_Key;
    TransTxtPostType m_Type = TransTxtPostType::None;
    std::vector<std::string> m_Value; // for "{0}" in the text
};

// Shows the child named after the player's language, such as "de", or the first child if there is none. For panels that
// open before the tables are loaded.
class LanguageSwitch : public Component {
    COMPONENT(LanguageSwitch, Component)
protected:
    void OnCreate() override;
};
} // namespace game
