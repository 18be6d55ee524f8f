// A dodge at the last moment costs no stamina, and the blow hits only the hero's afterimage.
#pragma once
#include <optional>

#include "engine/assets/asset_ref.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/layers.hpp"
#include "engine/tween/tween.hpp"
#include "game/animation/hero_mesh_copy.hpp"
#include "game/combat/health/health_base.hpp"

class AI;
class AudioEffect;
class Player;
class PlayerParry;
class Projectile;

class PlayerPerfectDodge : public Component {
 public:
  struct Strike {  // either a blow by Attacker or a Projectile in flight; the other is null
    Ref<AI> Attacker;
    Ref<::Projectile> Projectile;
    float TimeToHit = 0;
  };

  Event<AI&> Dodged;                 // raised with the enemy that struck or shot
  Hooks<bool()> AfterimageStandIns;  // a hook returns true if it shows something instead of the afterimage

  std::optional<Strike> TryFindStrike() const;  // the attack that a dodge would escape at the last moment, or nullopt
  void Dodge(const Strike& strike);

  std::optional<Strike> TryFindProjectile(float window) const;
  // Seconds until a projectile is nearest to the body. Nullopt if it is farther away than `reach` even then, already
  // flies away, or needs more than `lookAhead` seconds.
  static std::optional<float> TryGetProjectileHit(Vec3 position, Vec3 velocity, Vec3 gravity, Vec3 body, float reach,
                                                  float lookAhead);
  static bool CanHurtTheHero(LayerMask layers, bool ownedByHero);
  static bool ShotLandsFirst(float window, std::optional<float> timeToStrike, std::optional<float> timeToShot);
  static Ref<AI> Shooter(const ::Projectile& projectile);
  bool IsOwnedByHero(const ::Projectile& projectile) const;

  void OnFirstFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  void RefuseDodgedProjectile(DamageValidationEventArgs& hit) const;
  Task<> LoadAfterimage();
  void ShowAfterimage(float hold);
  Task<> LetShotPass(Ref<::Projectile> projectile, float timeToHit, Vec3 spot) const;
  Task<> LetBlowPass(Ref<AI> attacker, float timeToHit, Vec3 spot) const;
  void Whiff(Vec3 spot) const;

  Ref<Player> _player;
  Ref<PlayerParry> _parry;
  float _guardAfterHit = 0.15f;
  float _projectileReach = 0.6f;  // from the middle of his body, in metres
  AssetRef<Material> _afterimageMaterial;
  Name _colorProperty = "_BaseColor";
  float _opacity = 0.85f, _fadeDuration = 0.4f;
  std::string _skippedRenderer = "direction";
  AssetRef<AudioEffect> _dodgeSfx, _whiffSfx;
  Color _popupColor{0.7f, 0.65f, 0.95f, 1};
  float _popupHeight = 1.3f;

  HeroMeshCopy _afterimage{"PerfectDodge-Afterimage"};
  Ptr<Material> _material;  // null until it is loaded
  Color _materialColor;
  Tween _fade;
};
