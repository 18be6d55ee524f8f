// A component of skeletons that rose without a corpse: they last only for a while, chained to the hero.
#pragma once
#include "engine/math/color.hpp"
#include "engine/scene/scene_object.hpp"

class Health;
class LineRenderer;
class RingGauge;

class CorpselessSkeleton : public Component {
 public:
  float Lifetime = 60;  // this and RingColor are set right after the component is added
  Color RingColor;

  float TimeLeft() const;
  void Expire();

  void OnFirstFrame() override;
  void OnLateFrame() override;
  void OnDestroyed() override { HideBonds(); }

 private:
  bool Lives() const;
  Task<> LiveOut();
  Task<> ShowRing();
  Task<> ShowChain();
  void HideBonds();

  Ref<Health> _health;
  Ref<RingGauge> _ring;  // on the ground around the skeleton: the time that it has left
  Ref<LineRenderer> _chain;
  double _endTime = Infinity;
};
