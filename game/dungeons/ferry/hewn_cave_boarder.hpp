// Moves an enemy, or a follower of the hero, on the deck of a ferry's raft, where navigation finds no paths.
#pragma once
#include "engine/scene/component.hpp"

class AI;
class HewnCaveRaft;

// The character stays aboard as long as the hero does. After that an enemy dives into the water and is destroyed, and a
// follower leaps ashore to the hero. This component removes itself once the character has left the deck or died on it.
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
  Transform& Prey() const;  // the hero, or for a follower its target if that is aboard
  void Approach(Vec3 prey);
  Task<> JumpOff();
  std::optional<Vec3> GroundByHero() const;
  Task<> LeapTo(Vec3 ground);

  Ref<AI> _enemy;
  Ref<HewnCaveRaft> _raft;
  Vec3 _deck;       // where the raft was in the last frame
  float _away = 0;  // seconds since the hero left the raft
  bool _isLeaving = false;
};
