#include "framework/ui/AutoTranslation.h"

#include <locale.h>
#include <wctype.h>

#include <algorithm>
#include <span>

#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/data/I18Mgr.h"
#include "framework/data/LanguageTable.h"

namespace game {
// Changes the case of the first `most` letters, in any script. The program's own locale only supports English letters,
// so that numbers look the same everywhere.
static std::string ChangeCase(std::string_view text, bool isUpper, std::size_t most = std::string::npos)
{
    static const locale_t everyScript = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    std::u32string letters = engine::ToCodes(text);
    if (everyScript)
        for (char32_t& letter : std::span(letters).first(std::min(most, letters.size())))
            letter =
                char32_t(isUpper ? towupper_l(wint_t(letter), everyScript) : towlower_l(wint_t(letter), everyScript));
    return engine::ToUtf8(letters);
}

static std::string ApplyCase(std::string text, TransTxtPostType type)
{
    switch (type) {
    case TransTxtPostType::ToUpper: return ChangeCase(text, true);
    case TransTxtPostType::ToLower: return ChangeCase(text, false);
    case TransTxtPostType::Capital1st: return ChangeCase(text, true, 1);
    case TransTxtPostType::Capital1stAny:
        return !text.empty() && text[0] >= 'a' && text[0] <= 'z' ? ChangeCase(text, true, 1) : text;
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
        text->SetText(ApplyCase(Translated(), m_Type));
    else
        Log::e("Not Find Text Componment On:{0}", object().name());
}

void AutoTranslation::ReTranslationAll()
{
    for (const Ref<SceneObject>& root : engine::Scene::roots())
        for (const auto& text : root->FindAllBelow<AutoTranslation>())
            text->Translate();
}

void LanguageSwitch::OnCreate()
{
    const Ref<SceneObject> own = object().Child(I18Mgr::S().langugePrefix());
    for (int i = 0; i < object().childCount(); ++i)
        object().child(i).SetActive(own ? own == object().child(i) : i == 0);
}
} // namespace game
