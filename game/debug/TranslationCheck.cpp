#include "game/debug/TranslationCheck.h"

#include <algorithm>
#include <cctype>
#include <set>

#include "engine/assets/Pack.h"
#include "engine/scene/Template.h"
#include "engine/ui/Text.h"
#include "framework/ui/AutoTranslation.h"

namespace game {
using engine::Field, engine::FieldKind, engine::FieldType, engine::Template;

// The position after an icon or tag that starts at `at`, such as "(coin)" or "<size=20>"; otherwise `at` itself.
static std::size_t EndOfMark(std::string_view text, std::size_t at)
{
    const bool isIcon = text[at] == '(';
    const std::size_t end = isIcon || text[at] == '<' ? text.find(isIcon ? ')' : '>', at) : text.npos;
    if (end == text.npos || (isIcon && text.substr(at, end - at).find(' ') != text.npos))
        return at;
    return end + 1;
}

// Numbers, their signs and icons need no translation: "(coin) 12K", "x2".
static bool hasWords(std::string_view text)
{
    int letters = 0; // in a row
    for (std::size_t i = 0; i < text.size() && letters < 2;) {
        const std::size_t end = EndOfMark(text, i);
        letters = end == i && std::isalpha(static_cast<unsigned char>(text[i])) ? letters + 1 : 0;
        i = std::max(end, i + 1);
    }
    return letters == 2;
}

static bool hasKey(const SceneObject& node)
{
    return std::ranges::any_of(node.components(), [](const auto& component) {
        const Field* const key = component->type().fields->find("m_Key");
        return key && !static_cast<const std::string*>(key->In(component->type().address(*component)))->empty();
    });
}

namespace {
class TranslationCheck {
public:
    TranslationCheck(const SceneObject& root, std::vector<UntranslatedText>& found) : m_found(found)
    {
        Bind(root);
        CheckNode(root, root.name());
    }
private:
    void Bind(const SceneObject& node)
    {
        for (const auto& component : node.components())
            for (const Field& field : *component->type().fields)
                Bind(field.In(component->type().address(*component)), *field.type);
        for (int i = 0; i < node.childCount(); ++i)
            Bind(node.child(i));
    }

    void Bind(void* value, const FieldType& type)
    {
        if (type.kind == FieldKind::Reference)
            m_bound.insert(type.target(value));
        else if (type.kind == FieldKind::List)
            for (int i = 0; i < type.count(value); ++i)
                Bind(type.at(value, i), *type.element);
        else if (*type.type == typeid(Asset<Template>))
            LookInto(*static_cast<const Asset<Template>*>(value));
    }

    void LookInto(const Asset<Template>& other)
    {
        if (other && engine::Pack::Find(other.name(), ".json").empty()) // it is part of the same file
            TranslationCheck(other->original(), m_found);
    }

    bool isShown(const SceneObject& node) const // now, or when a component shows it
    {
        return node.isActive() || m_bound.contains(&node) ||
               std::ranges::any_of(node.components(),
                                   [this](const auto& component) { return m_bound.contains(component.get()); });
    }

    void CheckNode(const SceneObject& node, const std::string& place)
    {
        if (!isShown(node) || node.tag() == "Untranslated" || node.Find<LanguageSwitch>())
            return;
        const auto text = node.Find<engine::Text>();
        if (text && hasWords(text->text()) && !hasKey(node) && !m_bound.contains(text.get()))
            m_found.push_back({place, text->text()});
        for (int i = 0; i < node.childCount(); ++i)
            CheckNode(node.child(i), place + "/" + node.child(i).name());
    }

    std::vector<UntranslatedText>& m_found;
    std::set<const Object*> m_bound; // what the components' fields refer to
};
} // namespace

std::vector<UntranslatedText> FindUntranslatedTexts(const SceneObject& root)
{
    std::vector<UntranslatedText> found;
    TranslationCheck(root, found);
    return found;
}
} // namespace game
