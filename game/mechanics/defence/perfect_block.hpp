// A guard that is raised just in time: for a moment it stops all damage of a blow or arrow, and costs no stamina.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/assets/template.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/mechanics/mechanic_tracker.hpp"
#include "game/player/defence/player_blocker.hpp"

// A member of a power's tracker: `PerfectBlock _block{this};`. The tracker calls Begin(), and then TryHold() for the
// blows that the hero blocks with the power's weapon; arrows and low stamina are handled here.
class PerfectBlock : public Entity {
 public:
  explicit PerfectBlock(MechanicTracker* power) : Entity(power), _power(*power) {}

  Event<> Perfect;           // at most once a frame
  Callback<bool()> IsArmed;  // whether perfect blocks are possible; if not set, they always are

  // From now on, raising the guard opens the window for `window` seconds, unless the guard was already raised less than
  // `lockout` seconds before.
  void Begin(double window, double lockout);
  bool IsWindowOpen() const;
  bool TryHold(DamageValidationEventArgs& hit);
  void Flash();

  struct Look {
    AssetRef<AudioEffect> Sfx;
    Ref<Template> Vfx;
    double VfxLifetime = 2;
    Name Key;  // of the word that pops up, see MechanicWords
    ::Color Color;
  };
  static void Show(const Player& player, const Look& look);  // only the first call in a frame shows anything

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
