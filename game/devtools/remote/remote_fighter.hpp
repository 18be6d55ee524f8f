// What the remote hero decides in a fight by what a player would see: whom to strike, when to roll, block or drink.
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
    Vec3 Way;             // to the foe, or away from it
    Ref<Transform> Mark;  // what of the foe he goes for
  };

  explicit RemoteFighter(Player& hero);

  Decision Decide(float metres);  // about foes who are so near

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
  std::map<uint64_t, int> _healthSeen;  // of each foe, by his id
  bool _isOutOfBreath = false, _hasDrunk = false;
  double _triedFor = 0, _triedAt = 0, _withdrewAt = 0;
  Vec3 _retreat;                  // the way that he took last
  std::vector<Ref<AI>> _givenUp;  // whom he can't get at
};
