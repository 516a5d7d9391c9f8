#pragma once
#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "framework/Engine.h"
#include "framework/core/Key.h"
#include "framework/core/Log.h"

namespace game {
// One state of an entity. A state object may be entered many times, so Enter must initialise everything.
template <class T> class FSMState : public Object {
public:
    std::string_view stateName() const { return ClassName(*this); }
    virtual void Enter(T& /*entity*/) {}
    virtual void Execute(T& /*entity*/, float /*seconds*/) {}
    virtual void Exit(T& /*entity*/) {}
    virtual void OnMsg(T& /*entity*/, int /*key*/, const Args&) {}
};

// Provides states by key: registered ones, or ones that a creator makes on the first request.
template <class T> class FSMStateFactory {
public:
    using State = std::shared_ptr<FSMState<T>>;
    using StateCreator = std::function<State()>;
    enum class Creation { Once, Always }; // Always: each request creates a new state, even if one is registered

    explicit FSMStateFactory(Creation creation = Creation::Once) : m_Creation(creation) {}

    void RegisterState(Key key, State state)
    {
        if (state)
            m_StateCache[key.value] = std::move(state);
    }
    void RegisterCreator(Key key, StateCreator creator) // throws if the key already has one
    {
        if (!creator)
            return Log::e("Can not register null State Creator.");
        if (!m_CreatorMap.emplace(key.value, std::move(creator)).second)
            throw std::invalid_argument("there is already a state creator for " + key.text());
    }
    void UnRegisterCreator(Key key) { m_CreatorMap.erase(key.value); }

    State GetStateFromCache(Key key) const // null if it wasn't created yet
    {
        const auto ready = m_StateCache.find(key.value);
        return ready == m_StateCache.end() ? nullptr : ready->second;
    }
    State GetState(Key key, Creation creation = Creation::Once)
    {
        const bool isNew = creation == Creation::Always || m_Creation == Creation::Always;
        if (State ready = isNew ? nullptr : GetStateFromCache(key))
            return ready;
        const auto creator = m_CreatorMap.find(key.value);
        if (creator == m_CreatorMap.end()) {
            if (!m_CreatorMap.empty())
                Log::w("Not Find State Creator For: {0}", key.text());
            return nullptr;
        }
        const State made = creator->second();
        if (!isNew)
            RegisterState(key, made);
        return made;
    }
private:
    Creation m_Creation;
    std::map<int, State> m_StateCache;
    std::map<int, StateCreator> m_CreatorMap;
};

// Switches an entity between states. A global state can run alongside the current one.
template <class T> class FSMStateMachine {
public:
    using State = std::shared_ptr<FSMState<T>>;
    using Creation = typename FSMStateFactory<T>::Creation;

    explicit FSMStateMachine(T& entity) : m_Entity(entity) {}
    virtual ~FSMStateMachine() = default;

    FSMStateFactory<T>& stateFactory() { return m_StateFactory; }
    const State& currentState() const { return m_CurrentState; }
    const State& previousState() const { return m_PreviousState; }
    const State& globalState() const { return m_GlobalState; }
    void SetIsRunning(bool running) { m_IsRunning = running; } // affects UpdateState only

    void SetCurrentState(State state)
    {
        if (state == m_CurrentState)
            return Log::i("Change To SameState!");
        if (m_CurrentState) {
            m_PreviousState = m_CurrentState;
            m_PreviousState->Exit(*m_Entity);
        }
        m_CurrentState = state;
        if (state)
            state->Enter(*m_Entity);
        OnCurrentStateChange();
        OnPreviousStateChange();
    }
    bool SetCurrentStateByID(Key key, Creation creation = Creation::Once) // false, with a warning, when there is none
    {
        if (State state = m_StateFactory.GetState(key, creation)) {
            SetCurrentState(std::move(state));
            return true;
        }
        Log::w("Not Find State By ID:{0}", key.text());
        return false;
    }
    void RevertToPreviousState() { SetCurrentState(m_PreviousState); }

    void SetGlobalState(State state) // setting the same state again exits and re-enters it
    {
        if (const State left = std::exchange(m_GlobalState, state))
            left->Exit(*m_Entity);
        if (state)
            state->Enter(*m_Entity);
        OnGlobalStateChange();
    }
    bool SetGlobalStateByID(Key key, Creation creation = Creation::Once) // false when there is none
    {
        const State state = m_StateFactory.GetState(key, creation);
        if (state)
            SetGlobalState(state);
        return bool(state);
    }
    void ResetStateMachine(T& entity, FSMStateFactory<T> factory) // without calling Exit on the old states
    {
        m_Entity = entity;
        m_StateFactory = std::move(factory);
        m_CurrentState = m_PreviousState = m_GlobalState = nullptr;
    }
    virtual void SendMsg(int /*key*/, const Args&) {} // not forwarded to the states by default

    void UpdateState(float seconds)
    {
        if (!m_IsRunning)
            return;
        const auto run = [&](State state) { // by value: a state may replace itself
            if (state)
                state->Execute(*m_Entity, seconds);
        };
        run(m_GlobalState);
        run(m_CurrentState); // the global state may have changed it
    }
protected:
    virtual void OnGlobalStateChange() {}
    virtual void OnCurrentStateChange() {}
    virtual void OnPreviousStateChange() {}
private:
    Ref<T> m_Entity;
    State m_CurrentState, m_PreviousState, m_GlobalState;
    FSMStateFactory<T> m_StateFactory;
    bool m_IsRunning = true;
};
} // namespace game
