// The frozen state of a body, which begins when cold meets water.
#pragma once
#include "game/combat/statuses/shell.hpp"

class ADot;

class Freezing : public Entity {
 public:
  Freezing(SceneObject& body, const Entity* whole) : Entity(whole), _body(body), _ice(body, ShellKind::Ice, this) {}

  Event<> Changed;
  bool IsFrozen() const { return _frozen; }

  // If both statuses run, ends them, freezes the body for the sum of their remaining times, and returns true. Bosses
  // never freeze.
  bool TryFreeze(ADot& freezable, ADot& wet);
  void End();  // at once: the living thaw, the dead shatter
  Task<> BrokeOnIceChucks() { return _ice.ShatterNextFrame(); }

 private:
  Task<> EndAfter(float seconds);
  void SetFrozen(bool frozen);

  SceneObject& _body;
  Shell _ice;
  CancelSource _frozenCanceller;
  bool _frozen = false;
};
