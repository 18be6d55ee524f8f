// The hero becomes a shadow and steps around an enemy to its back. For a moment after that the enemy can't turn.
#pragma once
#include "engine/math/quaternion.hpp"
#include "game/player/skills/player_skill_base.hpp"

class AI;
class PlayerExecution;
class RogueMastery_ShadowStep;

class Skill_ShadowStep : public PlayerSkillBase {
 public:
  static constexpr Name NoEnemyKey = "Rogue-ShadowStep-NoEnemy-Validation",
                        NoRoomKey = "Rogue-ShadowStep-NoRoom-Validation";

  static Ref<AI> TargetOf(const Player& player, const RogueMastery_ShadowStep& node);

  void OnCreated() override;
  void OnLateFrame() override;

 protected:
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override;

 private:
  Task<> Step(Ref<Player> player, Callback<void()> onSuccess);
  Task<> Dash(Ref<Player> player, Ref<AI> enemy, Vec3 spot, Ptr<ITransitionResult> pose);
  void Hold(AI& enemy, float seconds);

  Ref<PlayerExecution> _execution;
  Ref<AI> _heldTarget;
  Quat _heldRotation;
  double _holdUntil = 0;
};
