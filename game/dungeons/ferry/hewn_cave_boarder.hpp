// An enemy on a ferry's raft. No path leads over the deck, so it walks up to the hero by itself.
#pragma once
#include "engine/scene/component.hpp"

class AI;
class HewnCaveRaft;

// It stays as long as he does, and then dives. One that gets off the deck otherwise is an enemy like any other again.
class HewnCaveBoarder : public Component {
 public:
  static HewnCaveBoarder& Attach(AI& enemy, HewnCaveRaft& raft);

  bool IsAboard() const;

  void OnFrame() override;
  void OnDestroyed() override;

 private:
  bool IsAlive() const;
  bool IsHeroAboard() const;
  void Approach(Vec3 hero);
  Task<> JumpOff();

  Ref<AI> _enemy;
  Ref<HewnCaveRaft> _raft;
  float _away = 0;  // seconds without the hero
  bool _isLeaving = false;
};
