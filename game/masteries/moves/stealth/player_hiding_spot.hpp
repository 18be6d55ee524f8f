// Bushes and tall grass in which the hero hides while he crouches.
#pragma once
#include "engine/core/time.hpp"
#include "engine/tween/tween.hpp"
#include "game/core/activation_stack.hpp"

class RogueMastery_HidingSpot;
class SpriteRenderer;

// Any crouched hero finds cover there, which makes his steps silent. Only one who has learned it is hidden too.
class PlayerHidingSpot : public Component {
 public:
  ActivationStack CueHolders;  // others who show the cue

  bool InCover() const { return _inCover; }
  bool IsHidden() const { return _isHidden; }
  float Refresh(bool crouching);  // gives how far off he can still be noticed
  bool Track(bool crouching);     // whether cover lasts now
  bool IsInSpot(Vec3 position) const;

  void OnCreated() override;
  void OnDestroyed() override { _cueFade.Kill(); }
  void Describe(Fields& f) override;

 private:
  void ShowCue();

  float _plantReach = 1.5f, _bushReach = 1.2f, _grace = 0.5f;
  Ref<SpriteRenderer> _cue;
  float _cueAlpha = 0.9f, _cueFadeDuration = 0.25f;

  Tween _cueFade;
  double _coverEndsAt = -Infinity;
  bool _cueShown = false, _inSpot = false, _inCover = false, _isHidden = false;
};
