// The wasp: hovers and buzzes, and darts straight ahead to sting.
#pragma once
#include "game/enemies/controller/tools/strikes.hpp"
#include "game/enemies/monsters/fliers/flying_monster.hpp"
#include "game/world/views/replace_materials.hpp"

class SoundSource;

// Code moves it, and turns it only horizontally. Its animations move it only when it is hit.
class FlyingWaspAi : public FlyingMonster, public ITooSmallToUncover {
 public:
  void SetUpStates(StateMachine& stateMachine) override;
  void Initialize(const SpawnOverrides&) override { SetInitialPlace(Tf().Position()); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  class State_Battle;
  class State_AttackMelee;
  class State_LeashReturn;

  void Fly() override;
  Vec3 Aim() const;
  void HoldHeight(float height);
  bool IsLunging() const { return _lunge.State() == TaskState::Running; }

  void Stagger() override { Flinch("Damage"); }
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void OnDeath(const DamageTakenEventArgs& death) override;
  void FlickerBuzz();
  void DipBuzz();

  Attackers _attackers;
  float _moveSpeed = 3, _rotateSpeed = 180;  // metres and degrees a second
  Ref<SoundSource> _flyingSfx;
  float _flyingSfxVolume = 0.5f;

  Task<bool> _lunge;  // ends with the sting's animation
  Tween _buzzDip;
};
