// Bushes and tall grass in which the hero hides while he crouches.
#pragma once
#include "engine/core/time.hpp"
#include "engine/tween/tween.hpp"
#include "game/core/activation_stack.hpp"

class RogueMastery_HidingSpot;
class SpriteRenderer;

// A hero who crouches in such a spot is in cover, which makes his steps silent. If he has learned the HidingSpot node,
// he is also hidden: enemies notice him only from near by.
class PlayerHidingSpot : public Component {
 public:
  ActivationStack CueHolders;  // while it is active, the cue is shown even if he isn't hidden

  bool InCover() const { return _inCover; }
  bool IsHidden() const { return _isHidden; }
  float Refresh(bool crouching);  // returns the limit of enemies' notice range; Infinity unless he is hidden
  bool Track(bool crouching);     // returns whether he is in cover now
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
