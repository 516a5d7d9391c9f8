#include "framework/extras/core/AbstractActor.h"

#include <algorithm>

#include "framework/core/Log.h"

namespace game {
// Calls a part's hook. Its exceptions are logged with the hook's name.
template <class Call> static void CallHook(const Object& part, std::string_view hook, Call&& call)
{
    try {
        call();
    } catch (...) {
        engine::LogCaught(Format("{0}.{1}", engine::ClassName(part), hook));
    }
}

void AbstractActor::WarnDuplicate() const { Log::w("Already Add Component:{0}", object().name()); }

void AbstractActor::Join(Object& object, ICom& com)
{
    const auto isGone = [](const ComEntry& part) { return !part.object; };
    std::erase_if(m_ComponentList, isGone);
    if (std::ranges::find(m_ComponentList, &com, &ComEntry::com) != m_ComponentList.end())
        return; // added before OnActorAwake
    const ComEntry part{object, &com};
    m_ComponentList.push_back(part);
    if (!dynamic_cast<Component*>(&object)) {
        const auto order = [](const ComEntry& other) { return other.com->comOrder(); };
        m_UpdateComList.insert(std::ranges::upper_bound(m_UpdateComList, com.comOrder(), {}, order), part);
    }
    OnAddCom(com);
    if (dynamic_cast<IModule*>(&object))
        OnModuleRegister(object);
    while (com.m_Life < m_Life)
        Advance(part);
}

void AbstractActor::Advance(const ComEntry& part)
{
    ICom& com = *part.com;
    if (com.m_Life == Life::Added) {
        com.m_Life = Life::Awake;
        com.m_Actor = *this;
        CallHook(*part.object, "OnComAwake", [&com] { com.OnComAwake(); });
    } else {
        com.m_Life = Life::Started;
        CallHook(*part.object, "OnComStart", [&com] { com.OnComStart(); });
    }
}

// Hooks may add and remove parts. Parts that are added meanwhile follow in the next pass.
void AbstractActor::AdvanceAll(Life to)
{
    const auto isBehind = [to](const ComEntry& part) { return part.object && part.com->m_Life < to; };
    while (std::ranges::any_of(m_ComponentList, isBehind)) {
        const std::vector<ComEntry> parts = m_ComponentList;
        for (auto part = parts.rbegin(); part != parts.rend(); ++part)
            if (isBehind(*part))
                Advance(*part);
    }
    m_Life = to;
}

void AbstractActor::OnCreate()
{
    for (std::size_t i = 0; i < object().components().size(); ++i)
        if (auto* const com = dynamic_cast<AbstractMonoCom*>(object().components()[i].get()))
            Join(*com, *com);
    CallHook(*this, "OnActorAwake", [this] { OnActorAwake(); });
    AdvanceAll(Life::Awake);
}

void AbstractActor::OnStart()
{
    CallHook(*this, "OnActorStart", [this] { OnActorStart(); });
    AdvanceAll(Life::Started);
}

void AbstractActor::Tick(void (ICom::*hook)(float), std::string_view name, float seconds)
{
    const std::vector<ComEntry> parts = m_UpdateComList;
    for (auto part = parts.rbegin(); part != parts.rend(); ++part)
        if (part->object && part->com->m_Life == Life::Started)
            CallHook(*part->object, name, [&] { (part->com->*hook)(seconds); });
}

void AbstractActor::OnFrame(float seconds)
{
    CallHook(*this, "OnActorUpdate", [&] { OnActorUpdate(seconds); });
    Tick(&ICom::OnComUpdate, "OnComUpdate", seconds);
}

void AbstractActor::OnLateFrame(float seconds) { Tick(&ICom::OnComLateUpdate, "OnComLateUpdate", seconds); }

Ref<Object> AbstractActor::GetModule(std::string_view className) const
{
    for (const ComEntry& part : m_ComponentList)
        if (dynamic_cast<IModule*>(part.object.get()) && engine::ClassName(*part.object) == className)
            return part.object;
    return nullptr;
}

void AbstractActor::ProcessAllCom(const std::function<void(ICom&)>& call) const
{
    const std::vector<ComEntry> parts = m_ComponentList;
    for (auto part = parts.rbegin(); part != parts.rend(); ++part)
        if (part->object)
            call(*part->com);
}

void AbstractActor::RemoveCom(ICom& com)
{
    const auto found = std::ranges::find(m_ComponentList, &com, &ComEntry::com);
    if (found == m_ComponentList.end())
        return;
    const ComEntry part = *found;
    m_ComponentList.erase(found);
    std::erase_if(m_UpdateComList, [&com](const ComEntry& other) { return other.com == &com; });
    OnRemoveCom(com);
    End(part);
    const auto owned = std::ranges::find(m_PlainComs, part.object.get(), &std::unique_ptr<Object>::get);
    if (owned != m_PlainComs.end()) {
        engine::DestroyLater(std::move(*owned)); // it may be running
        m_PlainComs.erase(owned);
    }
}

void AbstractActor::End(const ComEntry& part)
{
    if (!part.object)
        return;
    ICom& com = *part.com;
    if (com.m_Life != Life::Added)
        CallHook(*part.object, "OnComDestroy", [&com] { com.OnComDestroy(); });
    com.m_Life = Life::Over;
    com.m_Actor = nullptr;
    if (const Ref<Component> component = part.object.As<Component>())
        component->Destroy();
}

void AbstractActor::OnDestroy()
{
    while (!m_ComponentList.empty()) {
        const ComEntry part = m_ComponentList.back();
        m_ComponentList.pop_back();
        End(part);
    }
    m_UpdateComList.clear();
    CallHook(*this, "OnActorDestroy", [this] { OnActorDestroy(); });
}

EventSystem& AbstractActor::eventSystem()
{
    if (!m_EventSystem)
        m_EventSystem = ObjectPool<EventSystem>::S().Allocate();
    return *m_EventSystem;
}
} // namespace game
