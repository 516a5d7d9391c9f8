#include "tools/check/Templates.h"

#include "engine/assets/Pack.h"
#include "engine/base/Log.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "framework/core/ConfigAsset.h"
#include "framework/data/LanguageTable.h"
#include "game/shop/IapItemSO.h"
#include "game/shop/IapRewardMgr.h"
#include "tools/check/Clips.h"

using namespace game;
using engine::Field, engine::Pack, engine::SceneObject, engine::Template;

namespace {
// Configuration and lists lie in folders of their own; every other JSON file is a template.
bool isTemplate(std::string_view path)
{
    return !path.starts_with("config/") && !path.starts_with("models/") && !path.starts_with("pictures/");
}

class TemplateCheck {
public:
    void Look(std::string_view path, const SceneObject& node) const
    {
        for (const auto& component : node.components())
            for (const Field& field : *component->type().fields) {
                if (field.type != &engine::FieldTypeOf<std::string>::Get())
                    continue;
                const auto& value = *static_cast<const std::string*>(field.In(component->type().address(*component)));
                if (!value.empty() && !isThere(field.name, value))
                    Log::e("{0}, {1}: {2} is \"{3}\", which is nowhere", path, node.name(), field.name, value);
            }
        for (int i = 0; i < node.childCount(); ++i)
            Look(path, node.child(i));
    }
private:
    bool isThere(std::string_view field, const std::string& value) const
    {
        if (field == "m_Key")
            return TDLanguageTable::TryGet(value);
        if (field == "m_ProductId")
            return value == IapRewardMgr::SUBSCRIPTION || m_offers.GetProdConfById(value);
        return true;
    }

    IapItemSO m_offers = LoadConfig<IapItemSO>("IapItemConfig");
};
} // namespace

void CheckTemplates(const int& faults)
{
    const TemplateCheck check;
    for (const std::string& path : Pack::List("", ".json")) {
        if (!isTemplate(path))
            continue;
        const int before = faults;
        const auto loaded = engine::Assets::Load<Template>(path);
        if (faults > before)
            engine::WriteLog(engine::LogKind::Info, "    found in " + path);
        if (!loaded)
            continue;
        check.Look(path, loaded->original());
        CheckClips(path, loaded->original());
    }
}
