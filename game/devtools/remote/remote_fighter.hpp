// What the remote hero decides in a fight by what a player would see: whom to strike, when to roll, block or drink.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"
#include "engine/scene/scene_object.hpp"

class AI;
class Player;

class RemoteFighter {
 public:
  enum class Move { Rest, Approach, Strike, Roll, Block, Drink, Recover };
  struct Decision {
    Move What = Move::Rest;  // nobody is left to fight
    Ref<AI> Foe;
    Vec3 Way;  // to the foe, or away from it
  };

  explicit RemoteFighter(Player& hero);

  Decision Decide(float metres);  // about foes who are so near

 private:
  bool WantsToDrink() const;
  bool IsOutOfBreath();
  bool IsWorthFighting(const Ref<AI>& one, float metres) const;
  Ref<AI> Nearest(float metres) const;
  Ref<AI> WhoStrikes() const;
  void WatchProgress(AI& foe);

  Ref<Player> _hero;
  Ref<AI> _foe;
  int _foeHealth = 0;
  bool _isOutOfBreath = false;
  double _progressAt = 0, _drankAt = 0;
  std::vector<Ref<AI>> _givenUp;  // whom he can't get at
};
