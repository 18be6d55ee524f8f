// The skeleton general: a great sword, chains of blows that grow as his health falls, and two skills. He calls up the
// dead round his camp, and heals at the torches that don't burn.
#pragma once
#include "engine/assets/template.hpp"
#include "game/enemies/bosses/heavy_boss.hpp"

class SkeletonBossSpawnPoint;

class SkeletonAi_General : public HeavyBoss {
 public:
  SkeletonAi_General() : HeavyBoss("hit-ground") {}

  void SetUpStates(StateMachine& stateMachine) override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  // skeleton_general_states.cpp
  class StuckCheck;
  class State_Chase;
  class State_Battle;
  class State_Attack;
  class Skill;
  class State_SkillSpawn;
  class State_SkillHeal;

  struct EnableOnLowHp {  // an object that he switches on once his health has fallen to NormalizedHp
    Ref<SceneObject> Object;
    float NormalizedHp = 1;

    bool IsAvailable(float normalizedHp) const { return NormalizedHp >= normalizedHp; }
    void Describe(Fields& f);
  };

  void CutDamage(DamageValidationEventArgs& hit) const;
  bool IsUnflinching() const override;
  void Collapse(const DamageTakenEventArgs& death) override;

  std::vector<EnableOnLowHp> _enableOnLowHp;
  float _healOnLowHp = 0.5f;
  std::vector<Ref<SkeletonBossSpawnPoint>> _healTorches;
  RangedFloat _healTorchesCount{3, 5};  // how many torches heal him at a time
  Ref<ParticleSystem> _invulnerableParticles;
  Ptr<Template> _ragdoll;  // the bones that replace him when he dies
  Ptr<AudioEffect> _attackBodySfx;
};
