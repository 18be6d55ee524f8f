// A slot that keeps the first crate that is pushed into it.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/world/saved_flag.hpp"

class MovableCrateIntractable;

class MovableCrateSlot : public Component, public SavedFlag {
 public:
  MovableCrateSlot() : SavedFlag(false) {}

  Event<MovableCrateSlot&, MovableCrateIntractable&> Filled;  // when the crate has come to rest

  bool IsFilled() const { return _used; }
  void Restore(bool filled);  // for puzzles that save the state themselves

  // Returns the rotation closest to `crate` among the 24 in which a box fits into the slot.
  static Quat FindClosestRotation(Quat slot, Quat crate);

  void OnFirstFrame() override { Show(Flag()); }
  void OnTriggerEnter(Collider& other) override;
  void Describe(Fields& f) override;

 private:
  void Show(bool filled);
  Task<> Seat(Ref<MovableCrateIntractable> crate);

  Ref<Collider> _trigger;
  Ref<Transform> _pivot;        // carries the crate by its middle to this object's position
  Ref<SceneObject> _enabledFx;  // shown instead of the crate when the slot is filled
  bool _used = false;
};
