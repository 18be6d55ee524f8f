// A dodge at the last moment costs nothing, and the blow meets only the hero's afterimage.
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
  struct Strike {  // a blow of the attacker or a shot
    Ref<AI> Attacker;
    Ref<::Projectile> Projectile;
    float TimeToHit = 0;
  };

  Event<AI&> Dodged;                 // with the shooter, if it was a shot
  Hooks<bool()> AfterimageStandIns;  // others who show something in its place, and say so

  std::optional<Strike> TryFindStrike() const;  // that a dodge now would escape at the last moment
  void Dodge(const Strike& strike);

  std::optional<Strike> TryFindProjectile(float window) const;
  // How soon a thing in flight comes nearest to the body, if that is within reach. None for one that flies away.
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
  float _projectileReach = 0.6f;  // of the middle of his body
  AssetRef<Material> _afterimageMaterial;
  Name _colorProperty = "_BaseColor";
  float _opacity = 0.85f, _fadeDuration = 0.4f;
  std::string _skippedRenderer = "direction";
  AssetRef<AudioEffect> _dodgeSfx, _whiffSfx;
  Color _popupColor{0.7f, 0.65f, 0.95f, 1};
  float _popupHeight = 1.3f;

  HeroMeshCopy _afterimage{"PerfectDodge-Afterimage"};
  Ptr<Material> _material;  // none until it is loaded
  Color _materialColor;
  Tween _fade;
};
