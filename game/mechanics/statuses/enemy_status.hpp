// What mechanics do to an enemy for a while: blind it, hold it where it stands, stop its time, turn it to stone.
//
// Each caller has a key of its own and ends only that key; the enemy is free when the last key has ended. A status is a
// component, which is added to the enemy with the first key and stays there. It is disabled while it has nothing to do.
#pragma once
#include "engine/core/table.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/enemy_rest.hpp"

// `Held` is the data that a status stores for each key.
template <class Held> class EnemyStatus : public Component, public IRestless {
 public:
  int Count() const { return _held.Count(); }
  bool Holds(Name key) const { return _held.Has(key); }
  const SlotTable<Name, Held>& All() const { return _held; }

  bool IsRestless() const override { return Enabled(); }
  void OnDestroyed() override {
    if (_ai && !_ai->Dying()) EndAll();  // otherwise the enemy is destroyed too, and needs no release
  }

 protected:
  // `Of` returns the enemy's status, and makes it when it is first needed. `On` returns null if there is none.
  template <class Status> static Status& Of(AI& enemy) {
    Status& status = enemy.Object().FindOrAdd<Status>();
    status._ai = &enemy;
    return status;
  }
  template <class Status> static Ref<Status> On(Ref<AI> enemy) { return enemy ? enemy->Find<Status>() : nullptr; }

  bool Add(Name key, Held held = {}) {  // if the key is held already, changes nothing and returns false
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

  // Subclasses call this in every frame. Ends all keys of a dead enemy, disables an idle status, and returns whether a
  // key is left.
  bool GoesOn() {
    if (!IsEnemyAlive()) EndAll();
    if (IsIdle()) SetEnabled(false);
    return !_held.IsEmpty();
  }
  virtual bool IsIdle() const { return _held.IsEmpty(); }
  bool IsEnemyAlive() const { return _ai && _ai->Health()->IsAlive(); }

  // Called with true for the first key, and with false after the last. Subclasses enter the enemy's activation stacks
  // here, and leave them.
  virtual void Hold(AI& enemy, bool isHeld) = 0;
  virtual void Ended() {}  // called after the last key has ended; the enemy may be destroyed by then

  void HoldMovement(ActivationStack& movement, bool isHeld) {  // not released after death: a falling body must not walk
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
