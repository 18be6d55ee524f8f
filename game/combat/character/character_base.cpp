/*
 * Sets up what hero and enemies have in common and wires it to the character's health. OnCreated
 * finds the parts that the data left out, then adds the stages that change a hit's damage and the
 * handlers that respond to damage and death. Statuses exist from construction on, while the kill
 * achievements and the blob shadow are made last, when the health is known. The armour, resist and
 * reaction code works through these hooks.
 */
#include "game/combat/character/character_base.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/character/blob_shadow.hpp"
#include "game/combat/character/character_body.hpp"
#include "game/combat/character/kill_achievements.hpp"
#include "game/combat/statuses/character_statuses.hpp"
#include "game/combat/statuses/skin_effects.hpp"
#include "game/items/equipment/i_equipment.hpp"

REGISTER_TYPE(CharacterBase);
// These events are static, so no character's end empties them. They have to be cleared by hand.
START_UP(ResetStatics, [] {
  CharacterBase::S_KnockedDown.Clear();
  CharacterBase::S_KnockedDownAgain.Clear();
  CharacterBase::S_PlayerHeadShot.Clear();
});

CharacterBase::CharacterBase() : _statuses(std::make_unique<CharacterStatuses>(*this)) {}
// Defined here because the header only declares CharacterStatuses, and the unique_ptr needs the
// complete type to delete it.
CharacterBase::~CharacterBase() = default;

void CharacterBase::Validate(Checker& check) const {
  constexpr bool AlsoInactive = true;
  // Passes if there is no skinned mesh at all. Inactive children are searched, too, so a hidden
  // mesh also needs a skin.
  check.Expect(!FindBelow<SkinnedRenderer>(AlsoInactive) || SkinEffects::TryGetSkin(Object()),
               "has no skin on which fire and frost could show: mark the part with its mesh by a DotParticlesTarget");
  check.Expect(!_health || _health->IsAlive(), "has a health of 0: it is dead from the start");
}

void CharacterBase::Describe(Fields& f) {
  f("health", _health, Fill::Self);
  f("animator", _animator, Fill::Child);
  f("characterBody", _characterBody);
  f("isUndeadCreature", _isUndeadCreature);
  f("hasBack", _hasBack);
  f("canBeParried", _canBeParried);
  f("canBeBackstabbed", _canBeBackstabbed);
  f("canBeSilentlyKilled", _canBeSilentlyKilled);
  f("supportsBlobShadow", _supportsBlobShadow);
  f("deleteBlobShadowOnDeath", _deleteBlobShadowOnDeath);
  f("canFreeze", _canFreeze);
  f("canPetrify", _canPetrify);
  f("canRoot", _canRoot);
  f("ignoreHitReactions", _ignoreHitReactions);
  f("colliders", _colliders);
  f("bodies", _bodies);
  f("ragdollRoot", _ragdollRoot);
  f("ragdollCenter", _ragdollCenter);
  f("deactivateRagdollHierarchy", _deactivateRagdollHierarchy);
  f("riposteBloodSplashPrefab", _riposteBloodSplashPrefab);
  f("riposteDamage", _riposteDamage);
}

void CharacterBase::OnCreated() {
  if (!_health) _health = Find<::Health>();  // for characters that are created by code, not from a file
  if (!_animator) _animator = FindBelow<CharacterAnimator>();
  // Bodies that the file lists are kept, and its colliders with them. Otherwise one collider entry
  // is added for each body found, in the same order.
  if (_ragdollRoot && _bodies.empty()) {  // a file needn't list them
    _bodies = _ragdollRoot->FindAllBelow<RigidBody>(true);
    for (auto body : _bodies) _colliders.push_back(body->Find<Collider>());
  }
  DeactivateRagdoll();
  _equipment = Find<IEquipment>();

  JoinDamagePipeline();
  // The animator is optional, but the health is not: the lines around this one use it without a
  // check.
  if (_animator)
    _animator->TransitionStarted.Add(this, [this](const Ptr<ITransitionResult>& started) { NoteReaction(*started); });
  _health->DamageTaken.Add(_statuses.get(), &CharacterStatuses::CrackOnHit);
  _health->DamageTaken.Add(this, &CharacterBase::TryApplyHeavyHitResponse);
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { _statuses->OnDeath(); });
  _killAchievements = std::make_unique<KillAchievements>(*this);
  if (_supportsBlobShadow) _blobShadow = std::make_unique<BlobShadow>(*_health, _deleteBlobShadowOnDeath, this);
}

void CharacterBase::JoinDamagePipeline() {
  using Id = DamageValidationId;
  // The stages pass one ModifiedDamage along, so each works on what the stages before it left, and
  // its Id matters as much as its handler. BaseArmour adds its own stage to the same event under
  // BaseResist. Static handlers are added without an owner, since they need nothing but the
  // arguments.
  auto& chain = _health->DamageValidation;
  chain.Add(Id::AttackerOutgoing, &CharacterBase::AttackerOutgoingValidation);
  chain.Add(Id::UMSicklePreResist, this, &CharacterBase::SicklePreResist);
  chain.Add(Id::UMScorpionSpearPiercePreResist, this, &CharacterBase::ScorpionSpearPiercePreResist);
  chain.Add(Id::Armour, this, &CharacterBase::ArmourDamageValidation);
  chain.Add(Id::ModResists, this, &CharacterBase::ModResistsValidation);
  chain.Add(Id::UMScorpionSpearPiercePostResist, this, &CharacterBase::ScorpionSpearPierceValidation);
  chain.Add(Id::UMSicklePostResist, &CharacterBase::SicklePostResist);
  chain.Add(Id::ShatterHit, _statuses.get(), &CharacterStatuses::ShatterHitValidation);
  chain.Add(Id::Lethal, &CharacterBase::LethalValidation);
  chain.Add(Id::FinisherVictim, this, &CharacterBase::FinisherVictimValidation);
  chain.Add(Id::Blow, this, &CharacterBase::NoteBlow);
}

// Registered only while enabled, so a disabled character gets no OnUpdate and doesn't soak in
// water through it.
void CharacterBase::OnEnabled() { UpdateManager::Register(this); }
void CharacterBase::OnDisabled() { UpdateManager::Unregister(this); }

// Gives the fallback if no body is set, so callers such as TakesDoubleHeadShotDamage can read its
// fields without a check.
CharacterBody& CharacterBase::Body() const { return _characterBody ? *_characterBody : CharacterBody::Fallback(); }
bool CharacterBase::TakesDoubleHeadShotDamage() const { return Body().DoubleHeadShotDamage; }
