// What the controllers of ghosts share: plain weapons do little or no harm, unless the ghost is material: frozen or
// petrified.
#pragma once
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/statuses/shell.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/enemies/framework/targeting/target_markers.hpp"

class AI;

class Ghost : public IGhost,
              public IMaterialInIceOrStone,
              public IProjectileHitValidationSource,
              public IMeleeHitValidationSource,
              public IMeleeHitCallback {
 public:
  bool IsMaterial() const;
  bool ValidateHit(Projectile& projectile, const CastHit& hit) final;
  bool ValidateHit(MeleeWeapon& weapon) final;
  // Shows the word for blows by MeleeWeapon::HitColliders, which doesn't call ValidateHit.
  void OnHit(MeleeWeapon& weapon, const HitPointInfo&) final { ValidateHit(weapon); }

 protected:
  enum class PlainHits { Land, PassThrough };
  Ghost(Name word, PlainHits plainHits) : _word(word), _plainHits(plainHits) {}

  void Haunt(AI& body);                                             // to be called when it is created
  void FollowMatter();                                              // to be called in its first frame
  bool IsVulnerableTo(const DamageValidationEventArgs& hit) const;  // material, or cut by the sickle
  void SayWhy(Vec3 place);                                          // shows the word that explains a weak blow
  void DescribeGhost(Fields& f) { f("targetFinderCollider", _targetFinderCollider); }

 private:
  bool AnswerPlainHit(Vec3 place, Ref<SceneObject> striker);

  Name _word;  // the name of a text in the table "Master", which pops up at a plain hit
  PlainHits _plainHits;
  double _lastWordTime = -Infinity;
  Ref<AI> _body;
  Ref<Collider> _targetFinderCollider;  // enabled while it is material, for searches that don't find ghosts
};
