// A ring around a target. Its arc gets shorter to show how long a power's hold on the target still lasts.
#pragma once
#include <string_view>

#include "engine/math/color.hpp"
#include "engine/scene/transform.hpp"

class RingGauge;

class TimerRing : public Entity {
 public:
  static constexpr std::string_view TemplateKey = "target-indicator-detected";

  struct Look {
    ::Color Color;
    float Scale = 1, ShrinkTime = 0.2f;  // ShrinkTime: seconds that the ring takes to shrink to a new value
  };
  TimerRing(Ref<Transform> target, const Look& look) : _target(target), _look(look) { Load().Detach(); }
  ~TimerRing() override { Hide(); }

  void Set(float share);
  void Hide();  // for good

  Ref<RingGauge> Bar() const { return _bar; }
  float Share() const { return _share; }
  bool IsHidden() const { return _isHidden; }

 private:
  Task<> Load();
  void Dress(SceneObject& ring);

  Ref<Transform> _target;
  Look _look;
  Ref<SceneObject> _ring;
  Ref<RingGauge> _bar;
  float _share = 1;
  bool _isHidden = false;
};
