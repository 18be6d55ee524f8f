/*
 * Decides what a plain blow does to a ghost and explains it to the player. Haunt must come first,
 * since IsMaterial and FollowMatter read _body. Both ValidateHit overloads let a hit through if
 * the ghost is material or the blow carries more than physical damage; otherwise AnswerPlainHit
 * shows the word and decides by _plainHits.
 */
#include "game/enemies/ghosts/ghost.hpp"

#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/combat/weapons/weapon_mechanic_traits.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

namespace {
constexpr Color GhostlyWordColor{0, 1, 1, 1};
constexpr double WordGapSeconds = 0.3;  // one word for a swing, however many bones it touches

bool CarriesNonPhysicalDamage(const Projectile& projectile) {
  auto isNotPhysical = [](const DamagePair& pair) { return pair.Type.IsNot(DamageType::Physical); };
  return std::ranges::any_of(projectile.Damage, isNotPhysical) ||
         (projectile.Weapon && projectile.Weapon->Find<IWeaponElementalDamage>());
}
}  // namespace

// Tells each hero once what hurts ghosts, at his first blow without effect.
static void TellWhatHurts() {
  auto& wasTold = Facade::Storage->CurrentCharacterStorage().Progress.ObjectStates["told-what-hurts-ghosts"].State;
  if (!wasTold) TellHero("Steel Passes Through");
  wasTold = true;
}

void Ghost::Haunt(AI& body) { _body = &body; }

void Ghost::FollowMatter() {
  if (!_targetFinderCollider) return;
  Collider* solid = _targetFinderCollider.Get();
  auto follow = [solid](CharacterBase& body) { solid->SetEnabled(body.IsFrozenOrPetrified()); };
  _body->FrozenChanged.Add(solid, follow);
  _body->PetrifiedChanged.Add(solid, follow);
  // Called once by hand, because the events report changes and not the state at the start.
  follow(*_body);
}

bool Ghost::IsMaterial() const { return _body->IsFrozenOrPetrified(); }

bool Ghost::IsVulnerableTo(const DamageValidationEventArgs& hit) const {
  return IsMaterial() || (_body->IsUndead() && ISickleMechanic::IsOn(hit.Damager));
}

bool Ghost::ValidateHit(Projectile& projectile, const CastHit& hit) {
  // AnswerPlainHit has side effects, so it must stay last: a hit that works shows no word.
  return IsMaterial() || CarriesNonPhysicalDamage(projectile) || AnswerPlainHit(hit.Point, projectile.Owner());
}

bool Ghost::ValidateHit(MeleeWeapon& weapon) {
  return IsMaterial() || weapon.DealsNonPhysicalDamage() || AnswerPlainHit(weapon.Tf().Position(), weapon.Owner());
}

bool Ghost::AnswerPlainHit(Vec3 place, Ref<SceneObject> striker) {
  SayWhy(place);
  // With Land the hit stays valid and the hero isn't told what hurts ghosts; PassThrough rejects
  // it.
  if (_plainHits == PlainHits::Land) return true;
  if (Facade::Player && striker == Ref<SceneObject>(&Facade::Player->Object())) TellWhatHurts();
  return false;
}

void Ghost::SayWhy(Vec3 place) {
  // After a word at 10.0 s, a touch at 10.2 s adds none.
  if (Time::Now() - _lastWordTime < WordGapSeconds) return;
  _lastWordTime = Time::Now();
  DamagePopup::Spawn(place, LocString("Master", _word), GhostlyWordColor);
}
