// On a skeleton that rose where nobody had fallen: it lasts only for a while, chained to the hero.
#pragma once
#include "engine/math/color.hpp"
#include "engine/scene/scene_object.hpp"

class Health;
class LineRenderer;
class RingGauge;

class CorpselessSkeleton : public Component {
 public:
  float Lifetime = 60;  // whoever adds it sets these two at once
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
  Ref<RingGauge> _ring;  // on the ground around him: what is left of his time
  Ref<LineRenderer> _chain;
  double _endTime = Infinity;
};
