#include "framework/ui/AbstractPage.h"

#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "engine/ui/AnimatedElement.h"
#include "framework/core/Log.h"
#include "framework/ui/SpriteSet.h"
#include "framework/ui/UIDataTable.h"
#include "framework/ui/UIMgr.h"

namespace game {
int AbstractPage::panelID() const { return m_ParentPage ? m_ParentPage->panelID() : m_PanelID; }

std::string AbstractPage::uiName() const
{
    const UIData* const data = UIDataTable::Get(m_UIID);
    return data ? data->shortName() : "";
}

struct AbstractPage::Message {
    ViewEvent event = ViewEvent::MIN;
    Args args;
};

void AbstractPage::SendViewEvent(ViewEvent event, const Args& args)
{
    UIMgr::S().uiEventSystem().Send(panelID(), {Message{event, args}});
}

void AbstractPage::OnCreate()
{
    if (panelID() > 0)
        UIMgr::S().uiEventSystem().Register(
            panelID(), ListenerOf(Event<Message>{panelID()}, this, &AbstractPage::OnParentPanelEvent),
            EventSystem::OnException::LogOnly);
    PrepareView();
    Guard(uiName() + ".OnUIInit", [this] { OnUIInit(); });
    if (m_ParentPage && m_ParentPage->hasOpen())
        OpenPage();
}

Ref<AbstractPage> AbstractPage::GetPage(Key page) const
{
    for (const Ref<AbstractPage>& part : (m_ParentPage ? *m_ParentPage : *this).object().FindAllBelow<AbstractPage>())
        if (part->m_ParentPage && part->m_UIID == page.value)
            return part;
    return nullptr;
}

Ref<AbstractPage> AbstractPage::AttachPage(Key page, const Ref<SceneObject>& parent, Count count)
{
    if (const Ref<AbstractPage> known = count == Count::One ? GetPage(page) : nullptr)
        return known;
    if (!parent) {
        Log::e("Failed to Open Page, parent is Null.");
        return nullptr;
    }
    const UIData* const data = UIDataTable::Get(page.value);
    if (!data) {
        Log::e("Failed to load UI, Not Find UIData For:{0}", page.value);
        return nullptr;
    }
    const auto original = engine::Assets::Load<engine::Template>(data->shortName());
    if (!original || !original->original().Find<AbstractPage>()) {
        original ? Log::e("Failed To Find Page In UI:{0}", page.value) : Log::e("Failed to Attach Page!");
        return nullptr;
    }
    SceneObject& view = engine::Instantiate(original, UIMgr::S().uiRoot().hideRoot()); // no component runs there
    const Ref<AbstractPage> made = view.Find<AbstractPage>();
    made->m_ParentPage = m_ParentPage ? m_ParentPage : Ref(*this);
    made->m_UIID = page.value;
    view.SetParent(parent, engine::Keep::Local);
    if (const Ref<AbstractPanel> panel = made->m_ParentPage.As<AbstractPanel>())
        panel->SetSortingOrderDirty();
    return made;
}

void AbstractPage::OnParentPanelEvent(const Message& message)
{
    switch (message.event) {
    case ViewEvent::OnPanelOpen: OpenPage(); break;
    case ViewEvent::OnPanelClose: ClosePage(); break;
    case ViewEvent::OnParamUpdate: Guard(uiName() + ".OnParamUpdate", [this] { OnParamUpdate(); }); break;
    case ViewEvent::OnSortingLayerUpdate:
        Guard(uiName() + ".OnSortingLayerUpdate", [this] { OnSortingLayerUpdate(); });
        break;
    default: break;
    }
    Guard(uiName() + ".OnViewEvent", [&] { OnViewEvent(message.event, message.args); });
}

void AbstractPage::OpenPage()
{
    ShowView(); // even if it is just being hidden
    if (std::exchange(m_HasOpen, true))
        return;
    Guard(uiName() + ".OnOpen", [this] { OnOpen(); });
}

// Moves all tweens in the view to their end, because the view may be reused. Its show and hide animations continue.
static void EndTweensBelow(SceneObject& object)
{
    FinishTweensSilently(Ref(object));
    for (const auto& component : object.components())
        if (!dynamic_cast<engine::AnimatedElement*>(component.get()))
            FinishTweensSilently(Ref(*component));
    for (int i = 0; i < object.childCount(); ++i)
        EndTweensBelow(object.child(i));
}

void AbstractPage::ClosePage()
{
    if (!std::exchange(m_HasOpen, false))
        return;
    m_EventRegisterHelper = nullptr;
    Guard(uiName() + ".OnClose", [this] { OnClose(); });
    engine::StopRoutines(this);
    EndTweensBelow(object());
}

void AbstractPage::OnDestroy()
{
    if (engine::Frame::isQuitting())
        return;
    ClosePage();
    BeforDestroy();
    ReleaseAllGlobalRes();
}

ResLoader& AbstractPage::GlobalResloader()
{
    if (!m_GlobalResLoader)
        m_GlobalResLoader = ResLoader::Allocate("AbstractPage");
    return *m_GlobalResLoader;
}

void AbstractPage::ReleasePageRes(std::string_view name)
{
    if (m_GlobalResLoader)
        m_GlobalResLoader->ReleaseRes(name);
}

void AbstractPage::Register(Key event, OnEvent listener, std::optional<int> receiver)
{
    if (!m_EventRegisterHelper)
        m_EventRegisterHelper = std::make_unique<EventRegisterHelper>();
    m_EventRegisterHelper->Register(event, std::move(listener), receiver);
}

void AbstractPage::OpenDependPanel(const Panel<>& panel, int offset)
{
    UIMgr::S().OpenDependPanel(panelID(), panel, offset);
}

void AbstractPage::CloseDependPanel(Key panel) { UIMgr::S().CloseDependPanel(panelID(), panel); }

Asset<engine::Sprite> AbstractPage::FindSprite(std::string_view name, bool isGlobal)
{
    return SpriteSet::FindSprite(object(), name, isGlobal);
}
} // namespace game
