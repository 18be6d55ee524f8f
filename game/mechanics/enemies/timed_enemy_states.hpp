// The enemies that a power keeps in a certain state for a while, such as slowed, held or marked.
#pragma once
#include "game/enemies/framework/ai.hpp"

// A member of the power's component:
//
//   TimedEnemyStates _spun{this, {this, &SpinTracker::Spin}, {this, &SpinTracker::Release}};
//
// `begin` is called for each enemy that enters the state, and may return false to refuse it. `end` is called once for
// each enemy that leaves it: when its time is over, when it dies, when the power ends, or by Stop(). It isn't called
// for enemies that are destroyed by then. Exceptions from both are logged.
class TimedEnemyStates : public Entity {
 public:
  TimedEnemyStates(Component* power, Callback<bool(AI&)> begin, Callback<void(AI&)> end);

  Callback<double()> Clock;  // if set, it is used instead of game time

  int Count() const { return _until.Count(); }
  const Table<Ref<AI>, double>& Enemies() const { return _until; }
  bool Holds(Ref<AI> enemy) const { return enemy && _until.Has(enemy); }
  double Remaining(Ref<AI> enemy) const;

  bool TryStart(Ref<AI> enemy, double seconds);  // false if the enemy is already in the state, or `begin` refuses
  bool Renew(Ref<AI> enemy, double seconds);     // ends it `seconds` from now, even if that is earlier
  void Stop(Ref<AI> enemy);
  void StopAll();

 private:
  double Now() const { return Clock ? Clock() : Time::Now(); }
  Task<> Watch();
  void StopEnded();
  void End(Ref<AI> enemy) const;

  Table<Ref<AI>, double> _until;
  Callback<bool(AI&)> _begin;
  Callback<void(AI&)> _end;
  bool _isWatching = false;
};
