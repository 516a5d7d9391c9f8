// Binds the reference fields of a template's components, by the rules in Template.h.
#include <algorithm>

#include "engine/base/Format.h"
#include "engine/scene/TemplateReader.h"

namespace engine {
using nlohmann::json;

// A reference can point to the object itself or to one of its components.
bool TemplateReader::Refer(const FieldType& type, void* place, SceneObject& target)
{
    if (type.refer(place, &target))
        return true;
    return std::ranges::any_of(target.components(),
                               [&](const auto& component) { return type.refer(place, component.get()); });
}

bool TemplateReader::hasNearerOwner(SceneObject& node, std::string_view name)
{
    return std::ranges::any_of(node.components(), [name](const auto& component) {
        return std::ranges::any_of(*component->type().fields, [name](const Field& field) {
            return field.type->hasReferences && WithoutPrefix(field.name) == name;
        });
    });
}

void TemplateReader::Collect(SceneObject& below, std::string_view name, std::vector<SceneObject*>& found)
{
    for (SceneObject* child : below.m_children) {
        if (!child->m_isInner && WithoutPrefix(child->m_name) == name)
            found.push_back(child);
        if (!hasNearerOwner(*child, name))
            Collect(*child, name, found);
    }
}

void TemplateReader::BindByName(const Field& field, Component& component, bool mustBind)
{
    SceneObject& node = component.object();
    const std::string_view name = WithoutPrefix(field.name);
    void* const place = field.In(component.type().address(component));
    const std::string shown = Format("{0}.{1}", component.type().name, field.name);
    std::vector<SceneObject*> found;
    Collect(node, name, found);

    if (field.type->kind == FieldKind::Reference) {
        if (found.empty()) {
            if (mustBind && !field.type->mayBeAbsent)
                ReportError(node, shown + " finds no node of its name");
        } else if (found.size() > 1) {
            ReportError(node, shown + " finds several nodes of its name");
        } else if (!Refer(*field.type, place, *found.front())) {
            ReportError(node, shown + " finds its node, but no component of its class on it");
        }
        return;
    }
    if (found.empty())
        return; // lists may be empty
    field.type->clear(place);
    const auto addAll = [&](const std::vector<SceneObject*>& nodes) {
        for (SceneObject* target : nodes) {
            void* const element = field.type->append(place);
            if (!Refer(*field.type->element, element, *target))
                return false;
        }
        return true;
    };
    if (addAll(found))
        return;
    field.type->clear(place);
    if (found.size() != 1 || !addAll(found.front()->m_children)) // or a parent of the elements
        ReportError(node, shown + " finds its nodes, but not its class on all of them");
}

Ref<SceneObject> TemplateReader::Resolve(std::string_view text, SceneObject& node)
{
    if (text == ".")
        return node;
    if (const Ref<SceneObject> below = node.Child(text))
        return below;
    for (SceneObject* above = &node; above; above = above->m_parent) {
        if (above->m_name == text)
            return *above;
        if (const Ref<SceneObject> found = above->Child(text))
            return found;
        if (const Ref<SceneObject> found = above->FindChild(text))
            return found;
    }
    return nullptr;
}

void TemplateReader::BindByText(const Field& field, void* place, const json& value, SceneObject& node)
{
    const auto bindOne = [&](const FieldType& type, void* target, const json& text) {
        if (text.is_null())
            return;
        const Ref<SceneObject> found = text.is_string() ? Resolve(text.get_ref<const std::string&>(), node) : nullptr;
        if (!found)
            ReportError(node, Format("{0}: there is nothing called {1}", field.name, text.dump()));
        else if (!Refer(type, target, *found))
            ReportError(node, Format("{0}: {1} has no component of its class", field.name, text.dump()));
    };
    if (field.type->kind == FieldKind::Reference)
        return bindOne(*field.type, place, value);
    field.type->clear(place);
    if (value.is_array())
        for (const json& text : value)
            bindOne(*field.type->element, field.type->append(place), text);
    else
        bindOne(*field.type->element, field.type->append(place), value);
}
} // namespace engine
