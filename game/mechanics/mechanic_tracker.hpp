// A power at work: the component that a mechanic adds to the hero while he wears an item or set that carries it.
#pragma once
#include <type_traits>

#include "engine/scene/scene_object.hpp"
#include "game/core/activation_stack.hpp"
#include "game/core/extra_values_collection.hpp"
#include "game/enemies/framework/keyed_predicates.hpp"
#include "game/mechanics/mechanic_scaler.hpp"

class Player;
class UniqueMechanic;

// There is only one tracker, however many items and sets carry the mechanic: it begins with the first of these users,
// and ends with the last. An ended tracker is dead at once: its handlers, hooks and waits are over, and FindRunning()
// doesn't return it. If the item is put on again in the same frame, a new tracker is created.
class MechanicTracker : public Component {
 public:
  UniqueMechanic& Mechanic() const { return *_mechanic; }  // the first one, if several assets share the tracker
  ::Player& Player() const { return *_player; }
  bool IsEnded() const { return Dying(); }
  int Users() const { return _users; }  // items and sets that carry it: for the few powers that add up

  // The running tracker of class T that began with this mechanic or, if `mechanic` is null, any. Null if there is none.
  template <class T> static Ref<T> FindRunning(const SceneObject& owner, Ref<const UniqueMechanic> mechanic = nullptr) {
    for (Component* component : owner.Components())
      if (T* tracker = As<T>(component); tracker && !tracker->IsEnded() && tracker->Serves(mechanic)) return tracker;
    return nullptr;
  }

  bool Join(Ptr<UniqueMechanic> mechanic, ::Player& player);  // one more user; returns whether it is the first
  void Leave();                                               // one user less; the last one ends the tracker

 protected:
  // Registers a function that is called when the tracker ends. If one throws an exception, the others are still called.
  void OnEnd(std::move_only_function<void()> cleanUp) { Undo(std::move(cleanUp)); }

  void Own(SceneObject& made);  // destroys the object when the tracker ends

  // Handlers of events and hooks, as in `Player().LethalGuards.Add(this, &Tracker::Guard)`, are removed automatically
  // when the tracker ends. Add other things with Enter(), which removes them then. The object that they are added to
  // must belong to the hero or be static.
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
