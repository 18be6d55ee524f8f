// A mask in the middle of a circle on the floor, in which the fallen rise again until the hero has broken the mask.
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
  void SetHitPoints(int hitPoints);  // ignored if it is broken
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
  Ref<LineRenderer> _circle;  // a child of the glow, and hidden with it
  Ref<BoxCollider> _room;     // only the part of the circle inside this box is drawn; null: all of it
  Ptr<AudioEffect> _breakSfx;
  std::string _breakVfxAddress;

  bool _circleDrawn = false;
};
