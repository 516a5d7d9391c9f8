#pragma once
#include <typeinfo>

#include "framework/core/Log.h"
#include "framework/ui/UIDataTable.h"

namespace game {
// Sets the class of a registered panel; a template with another class is an error. Resources that the class names in
// `static std::vector<std::string> PrepareDynamicResource(const Args&)` are loaded before its view, and held as long.
template <class T> void SetPanelClass(Key id)
{
    UIData* const data = UIDataTable::Get(id.value);
    if (!data)
        return;
    data->check = [name = data->name](const AbstractPanel& panel) {
        if (typeid(panel) != typeid(T))
            Log::e("The panel in the template {0} isn't a {1}", name, engine::ClassName<T>());
    };
    if constexpr (requires { T::PrepareDynamicResource(Args()); })
        data->prepare = [](const Args& args) {
            Pooled<ResLoader> loader = ResLoader::Allocate("PanelInfo");
            Guard(engine::ClassName<T>(), [&] {
                for (const std::string& name : T::PrepareDynamicResource(args))
                    loader->Add2Load(name);
            });
            loader->LoadSync();
            return loader;
        };
}
} // namespace game
