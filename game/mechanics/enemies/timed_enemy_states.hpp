// The enemies whom a power has in some state of its own for a while: slowed, held, marked.
#pragma once
#include "game/enemies/framework/ai.hpp"

// A member of the power's component:
//
//   TimedEnemyStates _spun{this, {this, &SpinTracker::Spin}, {this, &SpinTracker::Release}};
//
// Each enemy that enters is handed to `begin`, which may refuse, and later to `end` exactly once, unless it is gone by
// then: when its time is over, when it dies, or with the power. What these throw is logged.
class TimedEnemyStates : public Entity {
 public:
  TimedEnemyStates(Component* power, Callback<bool(AI&)> begin, Callback<void(AI&)> end);

  Callback<double()> Clock;  // in the place of the game's

  int Count() const { return _until.Count(); }
  const Table<Ref<AI>, double>& Enemies() const { return _until; }
  bool Holds(Ref<AI> enemy) const { return enemy && _until.Has(enemy); }
  double Remaining(Ref<AI> enemy) const;

  bool TryStart(Ref<AI> enemy, double seconds);  // false if it is in the state already
  bool Renew(Ref<AI> enemy, double seconds);     // from now on, even if that is less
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
