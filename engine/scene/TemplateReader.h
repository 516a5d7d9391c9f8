#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include <nlohmann/json.hpp>

#include "engine/scene/Template.h"

// Only for the files in this folder.
namespace engine {
// Builds the whole tree before it fills the fields, so that everything can refer to everything.
class TemplateReader {
public:
    explicit TemplateReader(std::string_view name) : m_name(name) {}

    std::unique_ptr<Template> Read(const nlohmann::json& parsed);
    static Asset<Template> Local(std::string_view name); // a node of the current file that is marked "template"
private:
    struct Pending {
        Component* component;
        const nlohmann::json* values;
        bool isNew;
    };

    SceneObject* BuildNode(const nlohmann::json& from, SceneObject* parent);
    SceneObject* UseTemplate(const nlohmann::json& from, SceneObject* parent);
    void ReadKeys(SceneObject& node, const nlohmann::json& from);
    void ReadChildren(SceneObject& node, const nlohmann::json& from);
    void AddComponents(SceneObject& node, const nlohmann::json& list);
    void AddComponent(SceneObject& node, const nlohmann::json& values);
    void ReadLocal(const nlohmann::json& from);

    void Fill(const Pending& pending);

    // Defined in TemplateReferences.cpp.
    void BindByName(const Field& field, Component& component, bool mustBind);
    void BindByText(const Field& field, void* place, const nlohmann::json& value, SceneObject& node);
    static bool Refer(const FieldType& type, void* place, SceneObject& target);
    static Ref<SceneObject> Resolve(std::string_view text, SceneObject& node);
    static void Collect(SceneObject& below, std::string_view name, std::vector<SceneObject*>& found);
    static bool hasNearerOwner(SceneObject& node, std::string_view name);
    static std::string_view WithoutPrefix(std::string_view name) // "m_"
    {
        return name.starts_with("m_") ? name.substr(2) : name;
    }

    void ReportError(const SceneObject& node, std::string_view what) const;
    template <class Work> void Try(const SceneObject& node, Work&& work) const; // logs exceptions and continues

    std::string m_name;
    std::vector<Pending> m_pending;
    std::map<std::string, Asset<Template>, std::less<>> m_locals;
    static inline TemplateReader* s_current = nullptr;
};
} // namespace engine
