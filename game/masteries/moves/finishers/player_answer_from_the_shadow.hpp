// For a moment after a perfect dodge the hero can stab the dodged enemy from any side, at no cost.
#pragma once
#include "engine/scene/component.hpp"

class AI;
class Player;
class PlayerAttackStart;
class PlayerBackstab;
class PlayerExecution;
class PlayerPerfectDodge;

class PlayerAnswerFromTheShadow : public Component {
 public:
  bool IsOpen() const;
  bool TryBackstab(PlayerAttackStart& start);

  void OnFirstFrame() override;
  void OnLateFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void OnDodged(AI& attacker);
  int StabLevel() const;  // the level of the backstab that is possible now; 0 if none is
  bool IsLockedOrFree() const;

  Ref<Player> _player;
  Ref<PlayerPerfectDodge> _perfectDodge;
  Ref<PlayerBackstab> _backstab;
  Ref<PlayerExecution> _execution;
  Ref<AI> _attacker;  // the enemy whose attack he last dodged perfectly
};
