#pragma once
// What a fighter is doing. There is one object for each state; all fighters who are in it share it, so whatever a state
// needs to remember stands in the fighter.
//     hero->getStateMachine()->SetCurrentState(PlayerIdle::Instance());
#include "engine/core/global.h"
#include "game/core/mdebug.h"

template <class T>
class RoleStateBase {
public:
    virtual ~RoleStateBase() = default;
    Ref<T> Target;  // who has entered it last
    virtual void Enter(T&) { MDebug::Log("?>??????"); }
    virtual void Execute(T&) {}  // each frame
    virtual void Exit(T&) {}
    virtual void StateExitSth(T&) {}  // when another state takes over
};

template <class T>
class RoleStateMachine {
public:
    using State = RoleStateBase<T>;
    explicit RoleStateMachine(T* owner) : m_pOwner(owner) {}

    // How fights change states; one that is entered again begins anew. The old one's Exit doesn't run.
    void SetCurrentState(State* state) {
        if (m_pCurrentState) m_pCurrentState->StateExitSth(*m_pOwner);
        enter(state);
    }
    // With exit and a way back
    void ChangeState(State* state) {
        if (!state) return MDebug::LogError("bu cun zai de zhuang tai");
        if (m_pCurrentState) m_pCurrentState->Exit(*m_pOwner);
        m_pPreviousState = m_pCurrentState;
        enter(state);
    }
    void RevertToPreviousState() { ChangeState(m_pPreviousState); }
    void SMUpdate() {
        if (m_pCurrentState) m_pCurrentState->Execute(*m_pOwner);
    }
    State* CurrentState() const { return m_pCurrentState; }
    State* PreviousState() const { return m_pPreviousState; }

private:
    void enter(State* state) {
        m_pCurrentState = state;
        state->Target = m_pOwner;
        state->Enter(*m_pOwner);
    }
    T* m_pOwner;
    State *m_pCurrentState = nullptr, *m_pPreviousState = nullptr;
};

// static Instance() for a state
template <class State, class T>
class SharedState : public RoleStateBase<T> {
public:
    static State* Instance() {
        static State one;
        return &one;
    }
};
