// The hero at work on a thing in a room: a winch, a wheel, a stake. He has to stay near it, alive and, for most, unhurt.
#pragma once
#include "engine/scene/component.hpp"

class Health;

//   const HeroAtWork hero(*this, WindReach);
//   while (wound < Seconds) {
//     co_await Wait::NextFrame(this);
//     if (!hero.KeepsOn()) co_return SaySlips();
class HeroAtWork : public Entity {
 public:
  enum class Blows { StopHim, DontMatter };
  HeroAtWork(const Component& thing, float reach, Blows blows = Blows::StopHim);

  bool KeepsOn() const;

 private:
  Ref<const Component> _thing;
  Ref<Health> _health;
  float _reach;
  bool _wasHit = false;
};
