// Being frozen solid, which is what cold and water do together.
#pragma once
#include "game/combat/statuses/shell.hpp"

class ADot;

class Freezing : public Entity {
 public:
  Freezing(SceneObject& body, const Entity* whole) : Entity(whole), _body(body), _ice(body, ShellKind::Ice, this) {}

  Event<> Changed;
  bool IsFrozen() const { return _frozen; }

  // If both run, they end, and the body is frozen for what was left of the two. Bosses never are.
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
