#pragma once
#include "engine/ui/RectTransform.h"
#include "framework/ui/UIMgr.h"

namespace game {
// Parent for the views of an ad network. It lies beside all panels and is created on the first call.
struct NativeAdHandlerPanel {
    static SceneObject& Open()
    {
        constexpr std::string_view NAME = "NativeAdHandler";
        const Ref<SceneObject> screen = UIMgr::S().uiRoot().panelRoot()->object().parent();
        if (const Ref<SceneObject> root = screen->FindChild(NAME))
            return *root;
        SceneObject& root = SceneObject::Create(std::string(NAME), screen);
        root.Add<engine::RectTransform>();
        return root;
    }
};
} // namespace game
