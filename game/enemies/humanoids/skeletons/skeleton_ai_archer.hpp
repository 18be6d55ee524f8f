// The skeleton with bow, staff or wand: a foe, or summoned to follow the hero and shoot for him.
#pragma once
#include "game/enemies/humanoids/archers/archer_ai.hpp"
#include "game/enemies/humanoids/skeletons/following.hpp"
#include "game/enemies/humanoids/skeletons/summoned_skeleton_voice.hpp"

class SkeletonAi_Archer : public ArcherAI {
 public:
  void SetUpStates(StateMachine& stateMachine) override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  bool IsAlly() const { return _ai->Faction() == Faction::Humans; }

  void EachFrame() override;
  bool MayNotice() const override { return _following.MayEngage(*_ai); }
  void Steer(Vec3 direction) override { SteerFeet(direction, IsAlly() ? 1 : _backSpeed); }
  float PauseBeforeShot() const override { return ArcherAI::PauseBeforeShot() / (IsAlly() ? 2 : 1); }
  void Shout(Ref<AudioEffect> sound) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  void OnDeath(const DamageTakenEventArgs& death) override;

  Following _following;
  SummonedSkeletonVoice _voice;
};
