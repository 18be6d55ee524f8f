// An enemy on a ferry's raft, or one who follows the hero. No path leads over the deck, so it walks there by itself.
#pragma once
#include "engine/scene/component.hpp"

class AI;
class HewnCaveRaft;

// It stays as long as the hero does. Then an enemy dives, and a follower leaps ashore after him. Whoever gets off the
// deck otherwise is as he was before.
class HewnCaveBoarder : public Component {
 public:
  static HewnCaveBoarder& Attach(AI& enemy, HewnCaveRaft& raft);
  static bool IsFollower(const AI& one);  // of the hero

  bool IsAboard() const;

  void OnFrame() override;
  void OnDestroyed() override;

 private:
  bool IsAlive() const;
  bool IsHeroAboard() const;
  void GoWithDeck();
  Transform& Prey() const;  // the hero; for a follower whoever holds the raft back, if somebody does
  void Approach(Vec3 prey);
  Task<> JumpOff();
  std::optional<Vec3> GroundByHero() const;
  Task<> LeapTo(Vec3 ground);

  Ref<AI> _enemy;
  Ref<HewnCaveRaft> _raft;
  Vec3 _deck;       // where it was in the last frame
  float _away = 0;  // seconds without the hero
  bool _isLeaving = false;
};
