#pragma once
#include <vector>

#include "engine/scene/Template.h"
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
struct TDManagerConf;

// A production line in a list: its title, and an item for each of its buildings.
class LineGroup : public Component {
    COMPONENT(LineGroup, Component, m_TxtTitle, m_TrsGroupRoot, m_ItemBase)
public:
    void SetLine(int line); // call again to refresh
protected:
    // next: the building after it in its line, or null
    virtual void Fill(const SceneObject& item, const TDManagerConf& building, const TDManagerConf* next) = 0;
private:
    Ref<engine::Text> m_TxtTitle;
    Ref<SceneObject> m_TrsGroupRoot;
    Asset<engine::Template> m_ItemBase;
    std::vector<Ref<SceneObject>> m_items;
};
} // namespace game
