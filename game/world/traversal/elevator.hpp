// Platforms that move along their paths while a flag is on. Anything with the same GUID switches them, such as a lever
// or a trigger.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "engine/tween/tween.hpp"
#include "game/world/saved_flag.hpp"

class BakedSplineAnimate;
class ElevatorWheel;

class Elevator : public Component, public SavedFlag {
 public:
  ObservableProperty<bool>& IsActive() const { return Flag(); }

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void Apply(bool isActive);
  Tween Struggle();
  Tween Jerk(double seconds, float speed);
  void StartWheels(float side) const;
  void StopWheels(bool withSound) const;

  bool _autoActivate = false;
  bool _struggleWhenDisabled = false;  // jerks to and fro while off, as if something blocked it
  std::vector<Ref<BakedSplineAnimate>> _platforms;
  std::vector<Ref<ElevatorWheel>> _wheels;
  Tween _struggler;
};
