// The hero's work at a winch, a wheel or a stake in a room. It ends if he leaves, dies or, by default, is hurt.
#pragma once
#include "engine/scene/component.hpp"

class Health;

//   const UnbrokenWork work(*this, WindReach);
//   while (wound < Seconds) {
//     co_await Wait::NextFrame(this);
//     if (!work.KeepsOn()) co_return SaySlips();
class UnbrokenWork : public Entity {
 public:
  enum class Blows { StopHim, DontMatter };
  UnbrokenWork(const Component& thing, float reach, Blows blows = Blows::StopHim);

  bool KeepsOn() const;

 private:
  Ref<const Component> _thing;
  Ref<Health> _health;
  float _reach;
  bool _wasHit = false;
};
