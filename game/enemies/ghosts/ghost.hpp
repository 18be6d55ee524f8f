// What the controllers of ghosts share: plain weapons find little to bite on, unless ice or stone gives them a body.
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
  // Only a blade that touches asks beforehand. A blow that its volume deals gets its word here.
  void OnHit(MeleeWeapon& weapon, const HitPointInfo&) final { ValidateHit(weapon); }

 protected:
  enum class PlainHits { Land, PassThrough };
  Ghost(Name word, PlainHits plainHits) : _word(word), _plainHits(plainHits) {}

  void Haunt(AI& body);                                             // when it is created
  void FollowMatter();                                              // from its first frame on
  bool IsVulnerableTo(const DamageValidationEventArgs& hit) const;  // material, or cut by the sickle
  void SayWhy(Vec3 place);                                          // a blow did so little
  void DescribeGhost(Fields& f) { f("targetFinderCollider", _targetFinderCollider); }

 private:
  bool AnswerPlainHit(Vec3 place, Ref<SceneObject> striker);

  Name _word;  // of the table "Master"; it pops up at a plain hit
  PlainHits _plainHits;
  double _lastWordTime = -Infinity;
  Ref<AI> _body;
  Ref<Collider> _targetFinderCollider;  // by which those who can't hunt ghosts find it while it is material
};
