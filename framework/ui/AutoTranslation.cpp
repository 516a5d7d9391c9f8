#include "framework/ui/AutoTranslation.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/data/I18Mgr.h"
#include "framework/data/LanguageTable.h"

namespace game {
// Letters with one byte, and those of Latin-1 with two.
static std::string InCase(std::string text, bool isUpper, std::size_t most = std::string::npos)
{
    for (std::size_t i = 0; i < text.size() && most > 0; ++i, --most) {
        char& c = text[i];
        if (c >= 'a' && c <= 'z' && isUpper)
            c = char(c - 32);
        else if (c >= 'A' && c <= 'Z' && !isUpper)
            c = char(c + 32);
        else if (c == '\xC3' && i + 1 < text.size()) {
            const auto second = static_cast<unsigned char>(text[++i]);
            const bool isSmall = second >= 0xA0 && second <= 0xBE && second != 0xB7;
            const bool isLarge = second >= 0x80 && second <= 0x9E && second != 0x97;
            if (isUpper ? isSmall : isLarge)
                text[i] = char(second ^ 0x20);
        }
    }
    return text;
}

static std::string Dressed(std::string text, TransTxtPostType type)
{
    switch (type) {
    case TransTxtPostType::ToUpper: return InCase(std::move(text), true);
    case TransTxtPostType::ToLower: return InCase(std::move(text), false);
    case TransTxtPostType::Capital1st: return InCase(std::move(text), true, 1);
    case TransTxtPostType::Capital1stAny:
        return !text.empty() && text[0] >= 'a' && text[0] <= 'z' ? InCase(std::move(text), true, 1) : text;
    default: return text;
    }
}

std::string AutoTranslation::Translated() const
{
    std::string text = TDLanguageTable::Get(m_Key);
    if (m_Value.empty())
        return text;
    const std::vector<engine::FormatArg> values(m_Value.begin(), m_Value.end());
    Guard(m_Key, [&] { text = engine::FormatWith(text, values); });
    return text;
}

void AutoTranslation::SetKeyValue(std::string key, std::vector<std::string> values)
{
    m_Key = std::move(key);
    m_Value = std::move(values);
    Translate();
}

void AutoTranslation::Translate()
{
    if (const auto text = object().Find<engine::Text>())
        text->SetText(Dressed(Translated(), m_Type));
    else
        Log::e("Not Find Text Componment On:{0}", object().name());
}

void AutoTranslation::ReTranslationAll()
{
    for (const Ref<SceneObject>& root : engine::Scene::roots())
        for (const auto& text : root->FindAllBelow<AutoTranslation>())
            text->Translate();
}

void AutoTranslationImg::Translate()
{
    const auto image = object().Find<engine::Image>();
    if (!image)
        return Log::e("Not Find Image Componment On:{0}", object().name());
    if (const std::string name = Translated(); !engine::Pack::Find(name, ".png").empty())
        image->SetSprite(engine::Assets::Load<engine::Sprite>(name), true); // else it keeps what it shows
}

void LanguageSwitch::OnCreate()
{
    const Ref<SceneObject> own = object().Child(I18Mgr::S().langugePrefix());
    for (int i = 0; i < object().childCount(); ++i)
        object().child(i).SetActive(own ? own == object().child(i) : i == 0);
}
} // namespace game
