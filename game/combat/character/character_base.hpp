// The base of the hero and of all enemies: a body with hit points that wears armour, reels, parries and falls.
#pragma once
#include <array>
#include <optional>
#include <span>
#include <vector>

#include "game/combat/character/base_armour.hpp"
#include "game/combat/character/late_update_counter.hpp"
#include "game/combat/character/paired_attack.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/over_time/dot.hpp"
#include "game/combat/over_time/elemental_kinds.hpp"
#include "game/combat/projectiles/hit_info.hpp"
#include "game/core/activation_stack.hpp"
#include "game/core/ordered_event.hpp"
#include "game/core/update_manager.hpp"
#include "game/props/water_object.hpp"

class CharacterAnimator;
class CharacterBody;
class CharacterStatuses;
class EquipmentSetData;
class HeroStatSources;
class IEquipment;
class IEquipmentSlot;
class ITransitionResult;
class ModificationList;
class PlayerStats;
class RigidBody;
class Template;

// Each group of members has its own source file. Overrides of OnCreated and the like must call the version of this
// class, too. Derived classes must write the types as `::Health` and `::Animator`, since functions here have the same
// names.
class CharacterBase : public Component,
                      public IUpdate,
                      public IProjectileHitCallback,
                      public IWaterObject,
                      public IWaterExcludeObject,
                      public IDotCompatibleProvider<IFlammable>,
                      public IDotCompatibleProvider<IElectriciable>,
                      public IDotCompatibleProvider<IWet>,
                      public IDotCompatibleProvider<IFreezable>,
                      public IDotCompatibleProvider<IWindable>,
                      public IDotCompatibleProvider<IRootable>,
                      public IDotCompatibleProvider<IPoisonable>,
                      public IDotCompatibleProvider<IPetrifiable> {
 public:
  using HitEvent = Event<CharacterBase&, const DamageTakenEventArgs&>;

  CharacterBase();
  ~CharacterBase() override;

  // What the character is and can do (character_base.cpp).
  Ref<::Health> Health() const { return _health; }
  Ref<CharacterAnimator> Animator() const { return _animator; }
  CharacterBody& Body() const;  // by default flesh and blood
  void SetBody(Ptr<CharacterBody> body) { _characterBody = std::move(body); }
  bool TakesDoubleHeadShotDamage() const;
  bool IsUndead() const { return _isUndeadCreature; }
  bool HasBack() const { return _hasBack; }
  bool CanBeParried() const { return _canBeParried; }
  bool CanBeBackstabbed() const { return _canBeBackstabbed; }
  bool CanBeSilentlyKilled() const { return _canBeSilentlyKilled; }
  bool CanFreeze() const { return _canFreeze; }
  bool CanPetrify() const { return _canPetrify; }
  bool CanRoot() const { return _canRoot; }
  bool IgnoresHitReactions() const { return _ignoreHitReactions; }

  // Enemies override these three.
  virtual bool IsEnemy() const { return false; }
  virtual bool AreAttacksBlocked() const { return false; }
  // Called for each hit that this character deals to a character, before OutgoingDamageValidation.
  virtual void ApplyOutgoingDamage(DamageValidationEventArgs&) {}

  // The hero overrides these two.
  virtual bool IsHero() const { return false; }
  // Adds the bonuses of the equipment sets that the hero wears. If the second list isn't null, it receives the set of
  // each bonus.
  virtual void CollectSetBonuses(ModificationList&, std::vector<Ref<EquipmentSetData>>*) const {}

  LateUpdateCounter DamageTakenCounter;
  ActivationStack DeathDelayer;         // while active, the character doesn't become a ragdoll when it dies
  ActivationStack FinisherHold;         // active while the character is the victim of a PairedAttack
  ActivationStack HitReactionImmunity;  // while active, only knock-downs are played, but some enemies still flinch

  // Statuses (character_elements.cpp, which forwards to statuses/). Each is created on first use.
  ADot& Implementation(IFlammable) override;
  ADot& Implementation(IElectriciable) override;
  ADot& Implementation(IWet) override;
  ADot& Implementation(IFreezable) override;
  ADot& Implementation(IWindable) override;
  ADot& Implementation(IRootable) override;
  ADot& Implementation(IPoisonable) override;
  ADot& Implementation(IPetrifiable) override;
  std::array<Ref<ADot>, 8> AllDots() const;  // in the order above; death stops them
  bool IsFrozen() const;
  bool IsPetrified() const;
  bool IsFrozenOrPetrified() const { return IsFrozen() || IsPetrified(); }  // check it before a character acts
  Event<CharacterBase&> FrozenChanged, PetrifiedChanged;
  bool IsRooted() const;        // by vines or by RootHold
  ActivationStack& RootHold();  // for nets, webs and snares, each under a key of its own
  void ClearRoot();             // ends the vines and RootHold
  void SoakInWater() override;  // if the character stands in water

  // Damage dealt, and resists (character_resists.cpp).
  using BypassProviders =
      Table<Name, Callback<float(const DamageValidationEventArgs&)>>;  // key: the power or move; the shares are summed
  BypassProviders ResistBypass, ArmourBypass;                          // for hits that this character deals
  OrderedEvent<DamageValidationEventArgs&> OutgoingDamageValidation;
  ValuesByDamageType DamageScaleAdders;  // damage taken in addition to a hit, as shares of it; ignores armour

  static constexpr float MaxModResist = 0.9f;
  void ValidateOutgoingDamage(DamageValidationEventArgs& args) const { OutgoingDamageValidation.RaiseGuarded(args); }
  float CalculateModResist(DamageType type, HeroStatSources* sources = nullptr) const;  // not capped
  int ModResistedDamage(const DamageValidationEventArgs& args, DamageType type) const;
  int DamageScaleAdderBonus(int preResistDamage, DamageType type) const;
  static float ResistBypassOf(const DamageValidationEventArgs& args);  // that of the attacker, 0 to 1
  static float ArmourBypassOf(const DamageValidationEventArgs& args);
  static bool IsFinisherOwnHit(const DamageValidationEventArgs& args);

  // Armour and thorns (character_armour.cpp).
  void ArmourDamageValidation(DamageValidationEventArgs& args);  // also used by limbs that have hit points of their own
  int ArmouredDamage(const DamageValidationEventArgs& args, DamageType type, const IEquipmentSlot* armourSlot) const;
  static float ArmourOf(const IEquipmentSlot* slot, DamageType type);
  float AverageArmourOf(DamageType type) const;
  static float ThornsFromArmour(PlayerStats* stats);
  int EstimateDamageTaken(DamageValidationEventArgs& args);  // assumes that the weakest piece is hit; causes no wear

  // Reactions to hits (character_reactions.cpp).
  static constexpr Name ShieldGuardBreakState = "OneHand_Base_Shield_Block_Hit_4";
  static inline HitEvent S_KnockedDown, S_KnockedDownAgain;
  Callback<void(const DamageTakenEventArgs&)> HeavyHitResponseDelegate;  // replaces the default response if it is set
  double ReelingSince = -Infinity, ReeledUntil = -Infinity;

  bool IsKnockedDown() const;
  bool IsBlockStunned() const { return _blockStuns > 0; }
  bool IsReeling() const;  // while the reaction to a staggering blow is played
  bool HasReeledWithin(float seconds) const { return IsReeling() || Time::Now() - ReeledUntil <= seconds; }
  static bool IsHeavyBlow(const Tags& hit);
  static bool IsStaggering(const Tags& hit);
  void DefaultHeavyHitResponseAnimation(const DamageTakenEventArgs& hit);
  Ptr<ITransitionResult> ShieldGuardBreakAnimation();
  Ptr<ITransitionResult> ShieldKnockBackAnimation();
  void BreakBlockAnimations() { StunAfterBlockBreak().Detach(); }
  static void SpawnShieldBreakVfx(Vec3 position);

  // Parry and riposte (character_riposte.cpp).
  Event<CharacterBase&, DamageValidationEventArgs&> RiposteLanded;  // this event and the next pass the victim
  Event<CharacterBase&> RiposteStabbed;
  Event<IncomingRiposte&> RiposteIncoming;  // raised on the victim; keep a Ptr to the argument

  Task<> Parry(CharacterBase& target);  // plays the parry and the riposte that follows
  // A lethal riposte kills. Each of its blows before the last takes `stabHealthShare` of the health that the victim has
  // left.
  Task<> InitiateRiposte(CharacterBase& target, bool lethal = false, float stabHealthShare = 0, PairedAttack pair = {});
  Ptr<DamageValidationEventArgs> DealPairedHit(CharacterBase& target, int damage, const PairedAttack& pair, Tags data);
  static bool HasUpperBodyNone(const class Animator* animator);

  // The ragdoll (character_ragdoll.cpp).
  std::span<const Ref<Collider>> Colliders() const { return _colliders; }  // of the bones
  std::span<const Ref<RigidBody>> Bodies() const { return _bodies; }
  Ref<SceneObject> RagdollRoot() const { return _ragdollRoot; }
  Ref<SceneObject> RagdollCenter() const { return _ragdollCenter; }
  void DeactivateRagdoll();
  void PrepareRagdoll(std::optional<Vec3> velocity = {});        // measures the bones' speeds from now on, for the fall
  void ActivateRagdoll(const DamageTakenEventArgs& death = {});  // as soon as the DeathDelayer allows
  class DestroyMesh;

  // Arrows and bumps (character_impacts.cpp).
  static inline Event<CharacterBase&> S_PlayerHeadShot;  // passes the victim
  void Hit(Projectile& projectile, const HitInfo& hit) override;
  void OnControllerHit(const ControllerHit& hit) override;

  float TickRate() const override { return 3; }
  void OnUpdate() override { SoakInWater(); }
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override { DamageTakenCounter.Reset(); }
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  Ref<::Health> _health;
  Ref<CharacterAnimator> _animator;
  Ref<IEquipment> _equipment;  // null if the character can't wear any
  bool _isUndeadCreature = false, _hasBack = true, _canBeParried = false, _canBeBackstabbed = true;
  bool _canBeSilentlyKilled = true, _supportsBlobShadow = true, _deleteBlobShadowOnDeath = true;
  bool _canFreeze = true, _canPetrify = true, _canRoot = true, _ignoreHitReactions = false;

 private:
  class Riposte;
  class RagdollUpdater;

  void JoinDamagePipeline();

  static void AttackerOutgoingValidation(DamageValidationEventArgs& args);
  void SicklePreResist(DamageValidationEventArgs& args) const;
  static void SicklePostResist(DamageValidationEventArgs& args);
  void ScorpionSpearPiercePreResist(DamageValidationEventArgs& args) const;
  void ScorpionSpearPierceValidation(DamageValidationEventArgs& args);
  void ModResistsValidation(DamageValidationEventArgs& args) const;
  static void LethalValidation(DamageValidationEventArgs& args);
  void FinisherVictimValidation(DamageValidationEventArgs& args) const;
  bool IsCutBySickle(const DamageValidationEventArgs& args) const;
  void ApplyThorns(const DamageValidationEventArgs& args, IEquipmentSlot* hitSlot, int damageBeforeArmour);

  bool ReactsToHits() const { return !_ignoreHitReactions && !HitReactionImmunity.IsActive(); }
  void NoteBlow(DamageValidationEventArgs& args);
  void NoteReaction(ITransitionResult& transition);
  Task<> StampEndOfReeling(Ptr<ITransitionResult> reaction);
  void TryApplyHeavyHitResponse(const DamageTakenEventArgs& hit);
  Task<> RespondToHeavyHit(DamageTakenEventArgs hit);
  Task<> StunAfterBlockBreak();

  Task<> ActivateRagdollAfterDelay();
  Ref<Collider> StruckBone(const Projectile& projectile, Vec3 point) const;
  void TakeHeadShot(Projectile& projectile, const HitInfo& hit, const Collider& bone);

  Ptr<CharacterBody> _characterBody;
  std::unique_ptr<CharacterStatuses> _statuses;
  std::unique_ptr<Entity> _killAchievements, _blobShadow;

  std::optional<uint64_t> _blowFrame, _knockdownFrame;
  Ptr<ITransitionResult> _reaction, _knockdown;
  int _blockStuns = 0;

  Ptr<Template> _riposteBloodSplashPrefab;
  int _riposteDamage = 100;

  std::vector<Ref<Collider>> _colliders;
  std::vector<Ref<RigidBody>> _bodies;
  Ref<SceneObject> _ragdollRoot, _ragdollCenter;
  bool _deactivateRagdollHierarchy = true;
  Ref<RagdollUpdater> _ragdollUpdater;
};
