// Decides what the remote hero does in a fight: whom to strike, when to roll, block or drink. Like a player, it sees an
// enemy's blow coming by the animation.
#pragma once
#include <map>
#include <vector>

#include "engine/math/vector.hpp"
#include "engine/scene/scene_object.hpp"

class AI;
class Player;

class RemoteFighter {
 public:
  enum class Move { Rest, Stand, Approach, Strike, Roll, Block, Drink, Retreat };
  struct Decision {
    Move What = Move::Rest;  // nobody is left to fight
    Ref<AI> Foe;
    Vec3 Way;             // the direction in which he moves, strikes or blocks
    Ref<Transform> Mark;  // the part of the foe that he attacks
  };

  explicit RemoteFighter(Player& hero);

  Decision Decide(float metres);  // only attacks foes within this distance

 private:
  bool WantsToDrink() const;
  std::optional<Decision> Refresh(const Ref<AI>& foe);
  bool IsOutOfBreath();
  bool IsWorthFighting(const Ref<AI>& one, float metres) const;
  Ref<Transform> MarkOn(const AI& foe) const;
  Decision Attack(AI& foe, Transform& mark);
  Ref<AI> Nearest(float metres) const;
  Ref<AI> WhoStrikes() const;
  std::optional<Vec3> WayOutOfDanger() const;
  Vec3 Retreat(const AI& foe);
  float RoomThere(Vec3 way) const;
  void WatchProgress(AI& foe);

  Ref<Player> _hero;
  std::map<uint64_t, int> _healthSeen;  // the last known health of each foe, by id
  bool _isOutOfBreath = false, _hasDrunk = false;
  double _triedFor = 0, _triedAt = 0, _withdrewAt = 0;
  Vec3 _retreat;                  // the last direction of his retreat
  std::vector<Ref<AI>> _givenUp;  // foes that he has tried in vain to hurt
};
