// A standard that comes down out of the sky, lands on its spike and sways. Its place is the point that lands.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/assets/template.hpp"
#include "game/audio/audio_effect.hpp"

// The object sleeps until it is dropped, and again when whoever dropped it puts it away. What lies below it, such as
// the wind in its flag, sleeps with it; an ImpulseSource beside it shakes the ground.
class FallingStandard : public Component {
 public:
  void Drop(Vec3 ground);
  void PutAway() { Object().SetActive(false); }

  bool HasLanded() const { return _hasLanded; }
  float SwayAt(float seconds) const;                // in degrees, since it landed
  static Vec3 FrontRightOf(const Transform& view);  // level

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Fall(float seconds);
  void Land();
  void Sway(float seconds) { Tf().SetRotation(Quat::AngleAxis(SwayAt(seconds), _swayAxis) * _facing); }

  float _dropHeight = 5, _dropTime = 0.22f;
  float _swayAngle = 12, _swayTime = 1.1f, _swaySwings = 2;  // the first angle, in degrees
  AssetRef<AudioEffect> _landingSfx;
  float _landingVolume = 0.5f;
  AssetRef<Template> _landingDust;
  float _landingDustLifetime = 2;
  Ref<Transform> _wind;  // blows across the view, so that the flag is seen

  Vec3 _ground, _swayAxis = Vec3::Right;
  Quat _facing;
  double _since = 0;  // it was dropped, or has landed
  bool _hasLanded = false;
};
