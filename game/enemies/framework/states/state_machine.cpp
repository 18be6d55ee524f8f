#include "game/enemies/framework/states/state_machine.hpp"

#include "engine/core/strict.hpp"
#include "engine/core/time.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/animation/character_animator.hpp"
#include "game/core/type_name.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

void StateMachine::EndInitialize() {
  for (auto& state : _states) state->Initialize(*this);
}

void StateMachine::Replace(const std::type_info& asked, const std::type_info& found) {
  std::erase_if(_replacedTyped, [&](const Replacement& one) { return *one.Asked == asked; });
  _replacedTyped.push_back({&asked, &found});
}

const std::type_info& StateMachine::GetStateTypeAsKey(const std::type_info& type) const {
  for (auto& [asked, found] : _replacedTyped)
    if (*asked == type) return *found;
  return type;
}

StateBase* StateMachine::GetState(const std::type_info& type) const {
  const std::type_info& key = GetStateTypeAsKey(type);
  for (auto& owned : _states)
    if (StateBase& state = *owned; typeid(state) == key) return &state;
  return nullptr;
}

void StateMachine::GoTo(StateBase* state) {
  if (PinnedState && state != PinnedState) return;
  StateBase* last = _currentState;
  if (last) last->Exit(state);
  _currentState = state;
  if (state) state->Enter(last);
  if (As<IAttackState>(state) && Owner) Owner->LastAttackStartedAt = Time::Now();
}

void StateMachine::Update() {
  StateBase* const asker = _currentState;
  StateBase* const next = asker ? asker->Update() : nullptr;
  if (!Allows(next))
    asker->Refrain();
  else if (next != _currentState)
    GoTo(next);
  if (Strict::IsOn && Owner && asker) WatchForRefusedMove(*asker);
  RunDelayedCalls();
}

// Every attack that Update chooses has to pass this check, unless it follows another attack directly.
bool StateMachine::Allows(StateBase* next) const {
  if (!Owner || !As<IAttackState>(next) || IsIn<IAttackState>()) return true;
  const Ref<SceneObject> target = Owner->TargetFinder()->Target();
  return !target || Owner->MayAttack(*target);
}

// Reports an enemy that stands still for ever because it keeps asking for the move that it has just made, which the
// animator refuses. It may be in one state, or go back and forth between several.
void StateMachine::WatchForRefusedMove(const StateBase& asker) {
  constexpr int MostRequests = 60;
  const CharacterAnimator::VainRequests& asked = Owner->Animator()->RequestsInVain();
  if (std::exchange(_requestsInVain, asked.Count) < MostRequests && asked.Count >= MostRequests)
    Strict::ReportMissing(Owner.Get(),
                          "{} waits for \"{}\", which is refused since it was the last move: it needs TransitionToSelf",
                          BareTypeName(typeid(asker)), asked.Move.Text());
}

void StateMachine::DelayedCall(float delay, Callback<void()> action) {
  _delayedCalls.push_back({delay, std::move(action)});
}

// A call leaves the list before it runs: one that throws must not run again in every frame.
void StateMachine::RunDelayedCalls() {
  for (size_t i = 0; i < _delayedCalls.size();) {
    if ((_delayedCalls[i].RemainingDelay -= float(Time::Delta())) > 0) {
      ++i;
      continue;
    }
    const Callback<void()> action = std::move(_delayedCalls[i].Action);
    _delayedCalls.erase(_delayedCalls.begin() + ptrdiff_t(i));
    action();
  }
}
