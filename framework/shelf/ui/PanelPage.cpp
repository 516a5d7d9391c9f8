#include "framework/shelf/ui/PanelPage.h"

#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "framework/core/Log.h"
#include "framework/ui/UIDataTable.h"
#include "framework/ui/UIMgr.h"

namespace game {
Ref<PanelPage> PanelPage::GetPage(const AbstractPanel& panel, Key page)
{
    for (const Ref<PanelPage>& part : panel.object().FindAllBelow<PanelPage>())
        if (part->m_UIID == page.value)
            return part;
    return nullptr;
}

Ref<PanelPage> PanelPage::AttachPage(AbstractPanel& panel, Key page, const Ref<SceneObject>& parent, Count count)
{
    if (const Ref<PanelPage> known = count == Count::One ? GetPage(panel, page) : nullptr)
        return known;
    const UIData* const data = UIDataTable::Get(page.value);
    const auto original = data ? engine::Assets::Load<engine::Template>(data->shortName()) : nullptr;
    if (!original || !original->original().Find<PanelPage>()) {
        Log::e("Failed To Find Page In UI:{0}", page.text());
        return nullptr;
    }
    SceneObject& view = engine::Instantiate(original, UIMgr::S().uiRoot().hideRoot()); // nothing of it runs there
    for (const Ref<engine::Canvas>& canvas : view.FindAllBelow<engine::Canvas>())
        canvas->hasOwnOrder = false; // the panel's will do
    const Ref<PanelPage> made = view.Find<PanelPage>();
    made->m_panel = panel;
    made->m_UIID = page.value;
    view.SetParent(parent, engine::Keep::Local);
    return made;
}

void PanelPage::OnCreate()
{
    if (!m_panel)
        return;
    UIMgr::S().uiEventSystem().Register(m_panel->panelID(), {this, &PanelPage::OnParentPanelEvent},
                                        EventSystem::Fault::IsLogged);
    OnUIInit();
    SetOpen(m_panel->hasOpen());
}

void PanelPage::OnParentPanelEvent(const Args& message)
{
    const ViewEvent event = message.Enum<ViewEvent>(0);
    if (event == ViewEvent::OnPanelOpen || event == ViewEvent::OnPanelClose)
        SetOpen(event == ViewEvent::OnPanelOpen);
}

void PanelPage::SetOpen(bool isOpen)
{
    if (std::exchange(m_HasOpen, isOpen) != isOpen)
        isOpen ? OnOpen() : OnClose();
}
} // namespace game
