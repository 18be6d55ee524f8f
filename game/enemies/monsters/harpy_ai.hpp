// The harpy: strikes with wing and talon. Some call down the element of their plumage on where their target stands.
#pragma once
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/enemies/controller/enemy_controller.hpp"
#include "game/enemies/controller/tools/random_looks.hpp"
#include "game/enemies/controller/tools/strikes.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"

class HarpyAI : public EnemyController, public IBlockableAttacker, public ISpawnedInitializer {
 public:
  struct DamagesPerElement {
    std::vector<DamagePair> Damages;
    void Describe(Fields& f) { f("damages", Damages); }
  };

  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return std::max(_armedFarAttackRange, _attackRange); }
  void Blocked(DamageValidationEventArgs&) override;
  void Initialize(const SpawnOverrides& overrides) override { TakeInitialPlace(overrides); }

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  class State_Chase;
  class State_Battle;
  class State_Attack;
  class State_Skill;

  void Steer(Vec3 direction) override { TurnIfFlagged(direction, _strafeRotationSpeed); }
  bool ReactsTo(const DamageTakenEventArgs& hit) override { return IsFirstHurt(hit); }
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void Collapse(const DamageTakenEventArgs& death) override;
  void TakeElement(int index);
  Task<> Grow();
  Task<> CallDown(Vec3 point);

  Attackers _attackers;
  float _armedFarAttackRange = 2.9f;
  RangedFloat _attackCooldown{0, 6};
  // In degrees a second. The speed in place is for each 45 degrees that the harpy has to turn.
  float _strafeRotationSpeed = 100, _rotationSpeedInPlace = 100;
  bool _skipHitWhenAttack = false;
  Ptr<AudioEffect> _skill, _wingFlap, _attackSwing;
  Ref<Renderer> _body;
  std::vector<Ptr<Material>> _randomMaterial;

  // The lists have an entry for each of _randomMaterial. For a list that is too short, its last entry is used.
  bool _skillAttacks = false;
  RangedFloat _skillAttackCooldown{5, 9};
  Ptr<Template> _attackIndicatorTemplate;
  std::vector<Ptr<Template>> _skillCastTemplates, _damageAreaTemplates;
  std::vector<DamagesPerElement> _skillDamages;
  std::vector<Ptr<AudioEffect>> _skillSfx;

  // The entries of these lists that this harpy uses.
  Ptr<Template> _skillCastTemplate, _damageAreaTemplate;
  Ptr<AudioEffect> _skillWorkSfx;
  ElementalDamages::Components _skillDamagers;
};
