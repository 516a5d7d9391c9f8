#include "framework/shelf/ui/PanelPages.h"

#include "engine/scene/Template.h"
#include "framework/core/Log.h"
#include "framework/ui/UIDataTable.h"
#include "framework/ui/UIMgr.h"

namespace game {
static const AbstractPage& PanelOf(const AbstractPage& page)
{
    return page.parentPage() ? PanelOf(*page.parentPage()) : page;
}

Ref<AbstractPage> PanelPages::GetPage(const AbstractPage& owner, Key page)
{
    for (const Ref<AbstractPage>& part : PanelOf(owner).object().FindAllBelow<AbstractPage>())
        if (part->parentPage() && part->uiID() == page.value)
            return part;
    return nullptr;
}

Ref<AbstractPage> PanelPages::AttachPage(AbstractPage& owner, Key page, const Ref<SceneObject>& parent, Count count)
{
    if (const Ref<AbstractPage> known = count == Count::One ? GetPage(owner, page) : nullptr)
        return known;
    auto* const panel = dynamic_cast<AbstractPanel*>(const_cast<AbstractPage*>(&PanelOf(owner)));
    const UIData* const data = UIDataTable::Get(page.value);
    if (!parent || !panel || panel->panelID() < 0 || !data) {
        Log::e("Failed to Open Page {0}: its parent, panel or UIData is missing", page.text());
        return nullptr;
    }
    const auto original = engine::Assets::Load<engine::Template>(data->shortName());
    if (!original)
        return nullptr;
    SceneObject& view = engine::Instantiate(original, UIMgr::S().uiRoot().hideRoot()); // nothing of it runs there
    const Ref<AbstractPage> made = view.Find<AbstractPage>();
    if (!made) {
        Log::e("Failed To Find Page In UI:{0}", page.text());
        view.Destroy();
        return nullptr;
    }
    made->m_ParentPage = *panel;
    made->m_UIID = page.value;
    view.SetParent(parent, engine::Keep::Local);
    if (panel->hasOpen())
        made->OpenPage();
    panel->m_IsOrderDirty = true;
    UIMgr::S().SetPanelSortingOrderDirty();
    return made;
}
} // namespace game
