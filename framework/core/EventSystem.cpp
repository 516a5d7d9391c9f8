#include "framework/core/EventSystem.h"

#include <algorithm>
#include <bit>

#include "framework/core/Log.h"

namespace game {
bool EventSystem::Register(Key event, OnEvent listener, OnException fault, std::optional<int> receiver)
{
    constexpr std::size_t MANY = 64;
    const std::size_t count = m_AllListenerMap.size();
    if (count >= MANY && std::has_single_bit(count) && !m_AllListenerMap.contains(event.value))
        std::erase_if(m_AllListenerMap, [](const auto& event) { // drops the keys of destroyed views
            event.second->Sweep();
            return event.second->list.empty();
        });
    std::shared_ptr<Listeners>& listeners = m_AllListenerMap[event.value];
    if (!listeners)
        listeners = std::make_shared<Listeners>();
    listeners->Sweep();
    if (std::ranges::find(listeners->list, listener, &Listener::call) != listeners->list.end()) {
        Log::w("Already Register Same Event:{0}", event.text());
        return false;
    }
    listeners->list.push_back({std::move(listener), fault, receiver});
    return true;
}

void EventSystem::UnRegister(Key event, const OnEvent& listener)
{
    const auto found = m_AllListenerMap.find(event.value);
    if (found == m_AllListenerMap.end())
        return;
    Listeners& listeners = *found->second;
    if (const auto left = std::ranges::find(listeners.list, listener, &Listener::call); left != listeners.list.end())
        left->call = nullptr;
    listeners.Sweep();
}

bool EventSystem::Send(Key event, const Args& args)
{
    const auto found = m_AllListenerMap.find(event.value);
    if (found == m_AllListenerMap.end())
        return false;
    const std::shared_ptr<Listeners> listeners = found->second; // a listener may reset the bus
    listeners->Deliver(event, args);
    return true;
}

void EventSystem::OnCacheReset()
{
    for (const auto& [event, listeners] : std::exchange(m_AllListenerMap, {}))
        for (Listener& listener : listeners->list)
            listener.call = nullptr;
}

void EventSystem::Listeners::Sweep()
{
    if (deliveries == 0)
        std::erase_if(list, [](const Listener& listener) { return !listener.call; });
}

void EventSystem::Listeners::Deliver(Key event, const Args& args)
{
    struct Delivery {
        explicit Delivery(Listeners& all) : listeners(all) { ++listeners.deliveries; }
        ~Delivery() { --listeners.deliveries; }
        Listeners& listeners;
    } const delivery(*this);

    const int receiver = args.Int(0);
    for (std::size_t i = 0; i < list.size(); ++i) { // listeners may add others
        if (list[i].receiver.value_or(receiver) != receiver)
            continue;
        const OnException fault = list[i].fault;
        try {
            list[i].call(event.value, args);
        } catch (...) {
            if (fault == OnException::Rethrow)
                throw;
            engine::LogCaught("a listener of " + event.text());
        }
    }
}

void EventRegisterHelper::Register(Key event, OnEvent listener, std::optional<int> receiver)
{
    if (m_EventSystem->Register(event, listener, EventSystem::OnException::LogOnly, receiver))
        m_DataList.emplace_back(event, std::move(listener));
}

void EventRegisterHelper::UnRegisterAll()
{
    const auto registered = std::exchange(m_DataList, {});
    if (m_EventSystem)
        for (const auto& [event, listener] : registered)
            m_EventSystem->UnRegister(event, listener);
}
} // namespace game
