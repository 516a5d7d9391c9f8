#include "engine/scene/Template.h"

#include <algorithm>
#include <map>

#include <nlohmann/json.hpp>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/JsonErrors.h"
#include "engine/scene/TemplateParts.h"
#include "engine/scene/TemplateReader.h"

namespace engine {
using nlohmann::json;

static std::vector<Template::Key>& Keys()
{
    static std::vector<Template::Key> keys;
    return keys;
}

void Template::AddKey(Key key)
{
    if (std::ranges::find(Keys(), key) == Keys().end())
        Keys().push_back(key);
}

void TemplateReader::ReportError(const SceneObject& node, std::string_view what) const
{
    WriteLog(LogKind::Error, Format("template \"{0}\", node \"{1}\": {2}", m_name, node.name(), what));
}

template <class Work> void TemplateReader::Try(const SceneObject& node, Work&& work) const
{
    try {
        work();
    } catch (const std::exception& error) {
        ReportError(node, error.what());
    }
}

std::unique_ptr<Template> TemplateReader::Read(const json& parsed)
{
    if (!parsed.is_object()) {
        WriteLog(LogKind::Error, Format("template \"{0}\" isn't a JSON object", m_name));
        return nullptr;
    }
    TemplateReader* const outer = std::exchange(s_current, this);
    SceneObject* const root = BuildNode(parsed, nullptr);
    for (const Pending& pending : m_pending)
        Try(pending.component->object(), [&] { Fill(pending); });
    s_current = outer;
    return std::make_unique<Template>(*root);
}

Asset<Template> TemplateReader::Local(std::string_view name)
{
    if (s_current)
        for (const auto& [own, original] : s_current->m_locals)
            if (WithoutPrefix(own) == WithoutPrefix(name))
                return original;
    return nullptr;
}

SceneObject* TemplateReader::UseTemplate(const json& from, SceneObject* parent)
{
    const auto use = from.find("use");
    if (use == from.end())
        return nullptr;
    const Asset<Template> used =
        use->is_string() ? Assets::Load<Template>(use->get_ref<const std::string&>()) : nullptr;
    if (!used)
        return nullptr;
    SceneObject& node = TreeCopy::Copy(used->original());
    if (parent) {
        const auto hide = [](const auto& again, SceneObject& object) -> void {
            for (SceneObject* child : object.m_children) {
                child->m_isInner = true;
                again(again, *child);
            }
        };
        hide(hide, node);
    }
    return &node;
}

SceneObject* TemplateReader::BuildNode(const json& from, SceneObject* parent)
{
    const std::string name = from.contains("name") && from["name"].is_string() ? from["name"].get<std::string>() : "";
    SceneObject* node = nullptr;
    if (parent)
        for (SceneObject* child : parent->m_children)
            if (!name.empty() && child->m_name == name)
                node = child;
    if (!node) {
        node = UseTemplate(from, parent);
        if (!node)
            node = new SceneObject;
        if (!name.empty())
            node->m_name = name;
        if (parent) {
            if (!from.contains("use"))
                node->m_layer = parent->m_layer;
            node->Enter(parent);
        }
    }
    if (const auto components = from.find("components"); components != from.end())
        AddComponents(*node, *components);
    Try(*node, [&] { ReadKeys(*node, from); });
    if (const auto children = from.find("children"); children != from.end())
        ReadChildren(*node, *children);
    return node;
}

void TemplateReader::ReadChildren(SceneObject& node, const json& from)
{
    if (!from.is_array())
        return ReportError(node, "\"children\" should be an array");
    std::map<const SceneObject*, int> listed; // how often each child is listed
    for (const json& child : from)
        Try(node, [&] {
            if (!child.is_object())
                ReportError(node, "a child should be an object");
            else if (child.value("template", false))
                ReadLocal(child);
            else if (const SceneObject* const built = BuildNode(child, &node); ++listed[built] == 2)
                ReportError(
                    node, Format("several of its children are called \"{0}\", so only one was created", built->name()));
        });
}

void TemplateReader::ReadLocal(const json& from)
{
    const std::string name = from.value("name", std::string("template"));
    json own = from;
    own.erase("template");
    m_locals[name] = Asset<Template>::Own(name, TemplateReader(m_name + "/" + name).Read(own));
}

void TemplateReader::ReadKeys(SceneObject& node, const json& from)
{
    const JsonReader reader{
        [&](const std::string& where, const std::string& what) { ReportError(node, where + " " + what); }, {}};
    const auto read = [&reader]<class T>(const json& value, std::string_view key, T fallback) {
        reader.ReadValue(value, &fallback, FieldTypeOf<T>::Get(), std::string(key));
        return fallback;
    };
    for (const auto& [key, value] : from.items()) {
        if (key == "name" || key == "use" || key == "components" || key == "children" || key == "template" ||
            key == "note")
            continue;
        if (std::ranges::any_of(Keys(),
                                [&, &key = key, &value = value](Template::Key own) { return own(node, key, value); }))
            continue;
        if (key == "at")
            node.SetLocalPosition(read(value, key, node.localPosition()));
        else if (key == "turn")
            node.SetLocalRotation(read(value, key, node.localRotation()));
        else if (key == "scale")
            node.SetLocalScale(read(value, key, node.localScale()));
        else if (key == "active")
            node.m_isActive = read(value, key, true);
        else if (key == "tag")
            node.SetTag(read(value, key, std::string()));
        else if (key == "layer")
            node.SetLayer(read(value, key, std::string("Default")), true);
        else
            ReportError(node, "unknown key \"" + key + "\"");
    }
}

void TemplateReader::AddComponents(SceneObject& node, const json& list)
{
    if (!list.is_array())
        return ReportError(node, "\"components\" should be an array");
    for (const json& values : list)
        Try(node, [&] { AddComponent(node, values); });
}

void TemplateReader::AddComponent(SceneObject& node, const json& values)
{
    const std::string name = values.is_object() ? values.value("class", std::string()) : "";
    const ComponentClass* const type = Classes<Component>::Find(name);
    if (!type)
        return ReportError(node, "no component is called \"" + name + "\"");
    Component* component = nullptr;
    if (!values.value("another", false))
        for (const auto& own : node.components())
            if (&own->type() == type)
                component = own.get();
    const bool isNew = !component;
    if (isNew)
        component = &node.Attach(*type);
    m_pending.push_back({component, &values, isNew});
}

void TemplateReader::Fill(const Pending& pending)
{
    Component& component = *pending.component;
    SceneObject& node = component.object();
    const ComponentClass& type = component.type();
    void* const place = type.address(component);
    const auto& values = *pending.values;

    for (const auto& [key, value] : values.items())
        if (key == "enabled")
            component.SetEnabled(value.is_boolean() ? value.get<bool>() : true);
        else if (key != "class" && key != "another" && key != "note" && !type.fields->find(key))
            ReportError(node, Format("{0} has no field \"{1}\"", type.name, key));

    JsonReader reader;
    reader.onProblem = [&](const std::string& where, const std::string& what) {
        ReportError(node, type.name + "." + where + " " + what);
    };
    reader.onReference = [&](const Field& field, void* target, const json& value) {
        BindByText(field, target, value, node);
    };
    reader.ReadFields(values, place, *type.fields);

    const auto isListed = [&](const Field& field) {
        return std::ranges::any_of(values.items(),
                                   [&](const auto& item) { return type.fields->find(item.key()) == &field; });
    };
    for (const Field& field : *type.fields) {
        if (isListed(field))
            continue;
        if (*field.type->type == typeid(Asset<Template>)) {
            if (const Asset<Template> local = Local(field.name))
                *static_cast<Asset<Template>*>(field.In(place)) = local;
        } else if (field.type->kind == FieldKind::Reference ||
                   (field.type->kind == FieldKind::List && field.type->element->kind == FieldKind::Reference)) {
            BindByName(field, component, pending.isNew);
        }
    }
}

std::unique_ptr<Template> ReadTemplate(std::string_view text, std::string_view name)
{
    return TemplateReader(name).Read(json::parse(text, nullptr, false, true));
}

std::unique_ptr<Template> AssetKind<Template>::Load(std::string_view name)
{
    static std::vector<std::string> loading; // to detect a template that uses itself
    const std::string path = Pack::Find(name, ".json");
    const std::shared_ptr<json> parsed = ParseTemplate(path);
    if (!parsed)
        return nullptr;
    if (parsed->is_discarded()) {
        WriteLog(LogKind::Error, path + " isn't a JSON object" + jsonErrorLocation(Pack::Read(path).value_or("")));
        return nullptr;
    }
    if (std::ranges::find(loading, path) != loading.end()) {
        WriteLog(LogKind::Error, "template \"" + path + "\" uses itself");
        return nullptr;
    }
    loading.push_back(path);
    std::unique_ptr<Template> made = TemplateReader(path).Read(*parsed);
    loading.pop_back();
    return made;
}

SceneObject& Instantiate(const SceneObject& original, Ref<SceneObject> parent, Keep placement)
{
    SceneObject& copy = TreeCopy::Copy(original);
    TreeCopy::EnterScene(copy, parent, placement);
    return copy;
}

SceneObject& Instantiate(const Asset<Template>& original, Ref<SceneObject> parent, Keep placement)
{
    return Instantiate(original->original(), parent, placement); // throws if there is none
}
} // namespace engine
