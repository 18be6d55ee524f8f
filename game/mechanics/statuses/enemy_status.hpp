// What mechanics do to an enemy for a while: blind it, hold it where it stands, stop its time, turn it to stone.
//
// Whoever does so has a key of his own, and ends only his own part: the enemy is free when the last one has ended. A
// status is a component that comes with its first key and stays; without a key it sleeps.
#pragma once
#include "engine/core/table.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/enemy_rest.hpp"

// `Held` is what a status remembers of each key.
template <class Held> class EnemyStatus : public Component, public IRestless {
 public:
  int Count() const { return _held.Count(); }
  bool Holds(Name key) const { return _held.Has(key); }
  const SlotTable<Name, Held>& All() const { return _held; }

  bool IsRestless() const override { return Enabled(); }
  void OnDestroyed() override {
    if (_ai && !_ai->Dying()) EndAll();  // else all that it holds goes with it
  }

 protected:
  // The enemy's own, made when it is first needed; and that which it has, if any.
  template <class Status> static Status& Of(AI& enemy) {
    Status& status = enemy.Object().FindOrAdd<Status>();
    status._ai = &enemy;
    return status;
  }
  template <class Status> static Ref<Status> On(Ref<AI> enemy) { return enemy ? enemy->Find<Status>() : nullptr; }

  bool Add(Name key, Held held = {}) {  // false if the key is held already, and nothing changes
    if (!_held.Add(key, std::move(held))) return false;
    if (_held.Count() == 1) Hold(*_ai, true);
    SetEnabled(true);
    return true;
  }
  bool Remove(Name key) {
    if (!_held.Remove(key)) return false;
    if (_held.IsEmpty()) End();
    return true;
  }
  void EndAll() {
    if (_held.IsEmpty()) return;
    _held.Clear();
    End();
  }

  // Asked first in every frame. The dead are let go, and who has nothing to do goes to sleep.
  bool GoesOn() {
    if (!IsEnemyAlive()) EndAll();
    if (IsIdle()) SetEnabled(false);
    return !_held.IsEmpty();
  }
  virtual bool IsIdle() const { return _held.IsEmpty(); }
  bool IsEnemyAlive() const { return _ai && _ai->Health()->IsAlive(); }

  // From the first key to the last, the status is an entry of its own in the enemy's activation stacks.
  virtual void Hold(AI& enemy, bool isHeld) = 0;
  virtual void Ended() {}  // the last key is gone, and maybe the enemy

  void HoldMovement(ActivationStack& movement, bool isHeld) {  // the dead aren't let go: a falling body must not walk
    if (isHeld || IsEnemyAlive()) movement.Set(this, isHeld);
  }

  Ref<AI> _ai;
  SlotTable<Name, Held> _held;

 private:
  void End() {
    if (_ai) Hold(*_ai, false);
    Ended();
  }
};
