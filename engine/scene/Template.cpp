#include "engine/scene/Template.h"

#include <algorithm>
#include <map>

#include <nlohmann/json.hpp>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/JsonErrors.h"
#include "engine/scene/TemplateParts.h"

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

static std::string_view Plain(std::string_view name) { return name.starts_with("m_") ? name.substr(2) : name; }

// Builds the whole tree before it fills the fields, so that everything can refer to everything.
class TemplateReader {
public:
    explicit TemplateReader(std::string_view name) : m_name(name) {}

    std::unique_ptr<Template> Read(const json& parsed);
    static Asset<Template> Local(std::string_view name); // a node of the current file that is marked "template"
private:
    struct Pending {
        Component* component;
        const json* values;
        bool isNew;
    };

    SceneObject* BuildNode(const json& from, SceneObject* parent);
    SceneObject* UseTemplate(const json& from, SceneObject* parent);
    void ReadKeys(SceneObject& node, const json& from);
    void ReadChildren(SceneObject& node, const json& from);
    void AddComponents(SceneObject& node, const json& list);
    void AddComponent(SceneObject& node, const json& values);
    void ReadLocal(const json& from);

    void Fill(const Pending& pending);
    void BindByName(const Field& field, Component& component, bool mustBind);
    void BindByText(const Field& field, void* place, const json& value, SceneObject& node);
    static bool Refer(const FieldType& type, void* place, SceneObject& target);
    static Ref<SceneObject> Resolve(std::string_view text, SceneObject& node);
    static void Collect(SceneObject& below, std::string_view name, std::vector<SceneObject*>& found);
    static bool hasNearerOwner(SceneObject& node, std::string_view name);
    void ReportError(const SceneObject& node, std::string_view what) const;
    template <class Work> void Try(const SceneObject& node, Work&& work) const; // logs exceptions and continues

    std::string m_name;
    std::vector<Pending> m_pending;
    std::map<std::string, Asset<Template>, std::less<>> m_locals;
    static inline TemplateReader* s_current = nullptr;
};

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
            if (Plain(own) == Plain(name))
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
            return field.type->hasReferences && Plain(field.name) == name;
        });
    });
}

void TemplateReader::Collect(SceneObject& below, std::string_view name, std::vector<SceneObject*>& found)
{
    for (SceneObject* child : below.m_children) {
        if (!child->m_isInner && Plain(child->m_name) == name)
            found.push_back(child);
        if (!hasNearerOwner(*child, name))
            Collect(*child, name, found);
    }
}

void TemplateReader::BindByName(const Field& field, Component& component, bool mustBind)
{
    SceneObject& node = component.object();
    const std::string_view name = Plain(field.name);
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
        for (SceneObject* one : nodes) {
            void* const element = field.type->append(place);
            if (!Refer(*field.type->element, element, *one))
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
