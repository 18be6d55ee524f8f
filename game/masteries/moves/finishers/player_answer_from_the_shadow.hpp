// For a moment after a perfect dodge the hero stabs the dodged enemy from almost any side, and pays nothing for it.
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
  int StabLevel() const;  // of the backstab that he can answer with now; 0: none
  bool IsLockedOrFree() const;

  Ref<Player> _player;
  Ref<PlayerPerfectDodge> _perfectDodge;
  Ref<PlayerBackstab> _backstab;
  Ref<PlayerExecution> _execution;
  Ref<AI> _attacker;  // the last that he dodged
};
