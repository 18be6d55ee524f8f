// A hollow that takes the first crate that is pushed into it, for good.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/world/saved_flag.hpp"

class MovableCrateIntractable;

class MovableCrateSlot : public Component, public SavedFlag {
 public:
  MovableCrateSlot() : SavedFlag(false) {}

  Event<MovableCrateSlot&, MovableCrateIntractable&> Filled;  // when the crate has come to rest

  bool IsFilled() const { return _used; }
  void Restore(bool filled);  // for puzzles that know better

  // Of the 24 ways in which a box fits into the slot, the one nearest to how it lies.
  static Quat FindClosestRotation(Quat slot, Quat crate);

  void OnFirstFrame() override { Show(Flag()); }
  void OnTriggerEnter(Collider& other) override;
  void Describe(Fields& f) override;

 private:
  void Show(bool filled);
  Task<> Seat(Ref<MovableCrateIntractable> crate);

  Ref<Collider> _trigger;
  Ref<Transform> _pivot;        // carries the crate by its middle to this object's position
  Ref<SceneObject> _enabledFx;  // is shown in its place then
  bool _used = false;
};
