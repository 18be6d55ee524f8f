// A power at work: the component that a mechanic puts on the hero while anything that he wears carries it.
#pragma once
#include <type_traits>

#include "engine/scene/scene_object.hpp"
#include "game/core/activation_stack.hpp"
#include "game/core/extra_values_collection.hpp"
#include "game/enemies/framework/keyed_predicates.hpp"
#include "game/mechanics/mechanic_scaler.hpp"

class Player;
class UniqueMechanic;

// However many items and sets carry the mechanic, there is one: its first user begins it, its last one ends it. An
// ended tracker is dead at once: its handlers, hooks and waits are over and nobody finds it, even if the same frame
// takes the item up again and so makes the next one.
class MechanicTracker : public Component {
 public:
  UniqueMechanic& Mechanic() const { return *_mechanic; }  // of the first user, if assets share the tracker
  ::Player& Player() const { return *_player; }
  bool IsEnded() const { return Dying(); }
  int Users() const { return _users; }  // items and sets that carry it: for the few powers that add up

  // The running one of a class, of this asset or of any.
  template <class T> static Ref<T> FindRunning(const SceneObject& owner, Ref<const UniqueMechanic> mechanic = nullptr) {
    for (Component* component : owner.Components())
      if (T* tracker = As<T>(component); tracker && !tracker->IsEnded() && tracker->Serves(mechanic)) return tracker;
    return nullptr;
  }

  bool Join(Ptr<UniqueMechanic> mechanic, ::Player& player);  // one more user; says whether it is the first
  void Leave();                                               // the last one ends it

 protected:
  // What is done for the time of the tracker. What one step throws doesn't keep the next from running.
  void OnEnd(std::move_only_function<void()> cleanUp) { Undo(std::move(cleanUp)); }

  void Own(SceneObject& made);  // destroyed at the end

  // Events and hooks end with the tracker by themselves: `Player().LethalGuards.Add(this, &Tracker::Guard)`. All else
  // is entered here, under a key of the tracker's own, and taken back at its end. It must be the hero's, or static.
  void Enter(ActivationStack& switched);
  void Enter(ExtraValuesCollection& values, float value);
  void Enter(MechanicScaler& scaler, float factor);
  template <class... A> void Enter(KeyedPredicates<A...>& questions, Callback<bool(A...)> answer) {
    questions.Set(this, std::move(answer));
    OnEnd([this, &questions] { questions.Remove(this); });
  }
  template <class K, class V>
  void Enter(Table<K, V>& table, std::type_identity_t<K> key, std::type_identity_t<V> value) {
    table[key] = std::move(value);
    OnEnd([&table, key] { table.Remove(key); });
  }

 private:
  bool Serves(Ref<const UniqueMechanic> mechanic) const { return !mechanic || mechanic == _mechanic; }

  Ptr<UniqueMechanic> _mechanic;
  Ref<::Player> _player;
  int _users = 0;
};
