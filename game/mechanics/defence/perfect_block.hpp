// A guard that is raised just in time: for a moment it takes the whole blow or arrow, and costs nothing.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/assets/template.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/mechanics/mechanic_tracker.hpp"
#include "game/player/defence/player_blocker.hpp"

// A member of a power's tracker: `PerfectBlock _block{this};`, which begins it. The power itself asks TryHold about the
// blows that the hero blocks with its weapon; arrows and low stamina are seen to here.
class PerfectBlock : public Entity {
 public:
  explicit PerfectBlock(MechanicTracker* power) : Entity(power), _power(*power) {}

  Event<> Perfect;           // at most once a frame
  Callback<bool()> IsArmed;  // none: always

  // A raise opens the window for so many seconds, unless another came less than the lockout before it.
  void Begin(double window, double lockout);
  bool IsWindowOpen() const;
  bool TryHold(DamageValidationEventArgs& hit);
  void Flash();

  struct Look {
    AssetRef<AudioEffect> Sfx;
    Ref<Template> Vfx;
    double VfxLifetime = 2;
    Name Key;  // of a word of the powers' table
    ::Color Color;
  };
  static void Show(const Player& player, const Look& look);  // what all perfect blocks show, once a frame

 private:
  void OnBlockRaised();
  Task<> BlockForFree();
  void Free(bool isFree);
  bool Armed() const { return !IsArmed || IsArmed(); }
  bool Stop(const DamageValidationEventArgs& hit, Projectile& shot, ProjectileStop& stop);
  bool StopPairless(Projectile& shot, const HitInfo& hit);

  MechanicTracker& _power;
  Ref<PlayerBlocker> _blocker;
  double _window = 0, _lockout = 0;
  double _previousRaise = -Infinity, _windowEndsAt = -Infinity;
  bool _isFree = false;
  std::optional<uint64_t> _flashFrame;
};
