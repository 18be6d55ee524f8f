// A standard that falls from the sky, lands on its spike and sways. Its position is where the pole meets the ground.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/assets/template.hpp"
#include "game/audio/audio_effect.hpp"

// Create the object inactive. Drop activates it and PutAway deactivates it again, together with its children, such as
// the wind for its flag. An ImpulseSource on the same object shakes the camera when it lands.
class FallingStandard : public Component {
 public:
  void Drop(Vec3 ground);
  void PutAway() { Object().SetActive(false); }

  bool HasLanded() const { return _hasLanded; }
  float SwayAt(float seconds) const;                // in degrees, `seconds` after the landing
  static Vec3 FrontRightOf(const Transform& view);  // horizontal, halfway between ahead and right

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Fall(float seconds);
  void Land();
  void Sway(float seconds) { Tf().SetRotation(Quat::AngleAxis(SwayAt(seconds), _swayAxis) * _facing); }

  float _dropHeight = 5, _dropTime = 0.22f;
  // At first it sways by this angle, in degrees. The angle shrinks to 0 in this time, with this many swings.
  float _swayAngle = 12, _swayTime = 1.1f, _swaySwings = 2;
  AssetRef<AudioEffect> _landingSfx;
  float _landingVolume = 0.5f;
  AssetRef<Template> _landingDust;
  float _landingDustLifetime = 2;
  Ref<Transform> _wind;  // blows across the view, so that the flag is seen

  Vec3 _ground, _swayAxis = Vec3::Right;
  Quat _facing;
  double _since = 0;  // the time of the drop, and later that of the landing
  bool _hasLanded = false;
};
