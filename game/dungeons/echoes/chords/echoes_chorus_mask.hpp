// Stands in a circle on the floor, in which the fallen rise again until the hero has broken it.
#pragma once
#include "engine/scene/scene_object.hpp"

class AudioEffect;
class BoxCollider;
class Health;
class LineRenderer;

class EchoesChorusMask : public Component {
 public:
  Event<EchoesChorusMask&> Broken;  // by the hero

  bool IsStanding() const;
  void SetHitPoints(int hitPoints);  // of one that stands
  void Show(bool standing);          // without a sound
  void BreakMask();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void ShowLooks(bool standing) const;
  void DrawCircle();
  void OnDeath();

  Ref<Health> _health;
  Ref<SceneObject> _intact, _broken, _glow;
  Ref<LineRenderer> _circle;  // below the glow, with which it goes
  Ref<BoxCollider> _room;     // where there is floor to draw on; else everywhere
  Ptr<AudioEffect> _breakSfx;
  std::string _breakVfxAddress;

  bool _circleDrawn = false;
};
