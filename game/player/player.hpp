// The hero, and the access to his parts.
#pragma once
#include <memory>
#include <optional>

#include "engine/assets/asset_ref.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/over_time/dot.hpp"
#include "game/combat/over_time/elemental_kinds.hpp"
#include "game/enemies/framework/faction.hpp"
#include "game/ui/kit/map_indicator.hpp"

class AudioEffect;
class CapsuleCollider;
class EnergyShield;
class EnergyShieldOverflow;
class FootSteps;
class ImpulseSource;
class Mana;
class PlayerAttacker;
class PlayerBlocker;
class PlayerEquipment;
class PlayerEquipmentSets;
class PlayerExhaustion;
class PlayerHealPotionUser;
class PlayerInput;
class PlayerInteractor;
class PlayerMana;
class PlayerMover;
class PlayerSkills;
class PlayerStats;
class PlayerTargetFinder;
class PlayerUniqueMechanics;
class PoisonHealth;
class Stamina;
class TargetGroup;

// The scene's hero is Facade::Player. His parts are only declared here: include the header of the one that you use. His
// own behaviour, such as death and reactions to hits, is in hero/.
class Player : public CharacterBase,
               public IFactionProvider,
               public IMapIndicator,
               public IDotCompatibleProvider<IStunable>,
               public IDotCompatibleProvider<IFatigueable> {
 public:
  Player();
  ~Player() override;

  ActivationStack Invulnerability;
  ActivationStack ReviveDisabler;       // the defeat window offers no revive
  ActivationStack OrdinaryHitImmunity;  // only heavy strikes make him reel

  // `Set(this, &Mechanic::Guard)` adds a handler in place of the owner's earlier ones, `Remove(this)` removes it.
  Event<DamageValidationEventArgs&> LethalGuards;  // called for every hit, after armour and resists
  Hooks<bool(const DamageTakenEventArgs&)> HeavyStrikeKnockdownGuards;  // true: he stays on his feet

  Event<> Revived;
  Event<Vec2Int> MapCellVisited;  // the hero has come to this cell of the map, for the first time or again

  PlayerAttacker& Attacker() const { return *_attacker; }
  PlayerBlocker& Blocker() const { return *_blocker; }
  PlayerExhaustion& Exhaustion() const { return *_exhaustion; }
  PlayerSkills& Skills() const { return *_skills; }
  PlayerStats& Stats() const { return *_stats; }
  PlayerEquipment& Equipment() const { return *_playerEquipment; }
  PlayerEquipmentSets& EquipmentSets() const;  // these two can be used even before OnCreated
  PlayerUniqueMechanics& UniqueMechanics() const;
  PlayerHealPotionUser& Potions() const { return *_potions; }
  PlayerInteractor& Interactor() const { return *_interactor; }
  PlayerTargetFinder& TargetFinder() const { return *_targetFinder; }
  PlayerInput& Input() const { return *_input; }
  PlayerMover& Mover() const { return *_mover; }
  ::FootSteps& FootSteps() const { return *_footSteps; }

  ::Stamina& Stamina() const { return *_stamina; }
  PlayerMana Mana();  // what he can pay, even from other pools
  ::Mana& ManaPool() const { return *_mana; }
  ::EnergyShield& EnergyShield() const { return *_energyShield; }
  ::EnergyShieldOverflow& EnergyShieldOverflow() const { return *_energyShieldOverflow; }
  ::PoisonHealth& PoisonHealth() const { return *_poisonHealth; }
  ADot& Stunable();
  ADot& Fatigueable();
  bool IsStunned() const;

  CapsuleCollider& Collider() const { return *_collider; }
  Transform& CoinsAttractPoint() const { return *_coinsAttractPoint; }
  ImpulseSource& CameraImpulse() const { return *_cameraImpulse; }
  const AssetRef<AudioEffect>& GetHitSfxRef() const { return _getHitSfxRef; }
  bool IsMenuPlayer() const { return _isMenuPlayer; }

  std::optional<Vec3> LastNavMeshPosition() const;  // where he last stood on ground that one can walk on
  bool WouldPlayOrdinaryHitReaction(const DamageTakenEventArgs& args) const;

  void Revive();             // where he last stood, and invulnerable for a few seconds
  void RespawnOnFountain();  // after he was placed in a scene: he sits, and gets up
  void RespawnIdle();

  bool IsHero() const override { return true; }
  void CollectSetBonuses(ModificationList& bonuses, std::vector<Ref<EquipmentSetData>>* sets) const override;
  ::Faction Faction() const override { return Faction::Humans; }
  using CharacterBase::Implementation;
  ADot& Implementation(IStunable) override { return Stunable(); }
  ADot& Implementation(IFatigueable) override { return Fatigueable(); }

  MapIndicatorFlags Flags() const override { return MapIndicatorFlags::AlwaysVisible; }
  Task<Ptr<Sprite>> IconProvider() override;
  Vec3 WorldPosition() const override { return Tf().Position(); }
  bool IsDynamic() const override { return true; }
  bool IsOverlay() const override { return true; }

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  class DamageGuards;
  class HitReactions;
  class Life;
  class SelfDamage;
  class Statuses;
  struct Parts;

  Task<> RevealFirstMapFog();
  void RevealMapFog();
  bool RevealsMapFog() const;

  bool _isMenuPlayer = false;
  Ref<PlayerAttacker> _attacker;
  Ref<PlayerBlocker> _blocker;
  Ref<PlayerExhaustion> _exhaustion;
  Ref<PlayerSkills> _skills;
  Ref<PlayerStats> _stats;
  Ref<PlayerEquipment> _playerEquipment;
  Ref<PlayerHealPotionUser> _potions;
  Ref<PlayerInteractor> _interactor;
  Ref<PlayerTargetFinder> _targetFinder;
  Ref<PlayerInput> _input;
  Ref<PlayerMover> _mover;
  Ref<::FootSteps> _footSteps;
  Ref<::Stamina> _stamina;
  Ref<::Mana> _mana;
  Ref<::EnergyShield> _energyShield;
  Ref<::EnergyShieldOverflow> _energyShieldOverflow;
  Ref<::PoisonHealth> _poisonHealth;
  Ref<RigidBody> _body;
  Ref<CapsuleCollider> _collider;
  Ref<Transform> _coinsAttractPoint;
  Ref<ImpulseSource> _cameraImpulse;
  Ref<TargetGroup> _cameraFollowGroup;
  AssetRef<AudioEffect> _getHitSfxRef, _lifeLeechHitRef, _respawnSfxRef, _defeatSfxRef, _deathSfxRef, _stunSfxRef;

  std::unique_ptr<Parts> _parts;
  Vec2Int _lastPosition;  // the cell of the map's fog
  bool _spawnedInWorld = false;
};
