// The enemies whom a power has in some state of its own for a while: slowed, held, marked.
#pragma once
#include "game/enemies/framework/ai.hpp"

// Each that enters is handed to `begin`, which may refuse, and later to `end` exactly once, unless it is gone by then.
// What these throw is logged. A power calls Tick in every frame, and EndAll before it ends.
class TimedEnemyStates {
 public:
  TimedEnemyStates(Callback<bool(AI&)> begin, Callback<void(AI&)> end) : _begin(std::move(begin)), _end(std::move(end)) {}

  Callback<double()> Clock;  // in the place of the game's

  int Count() const { return _until.Count(); }
  const Table<Ref<AI>, double>& Enemies() const { return _until; }
  bool Holds(Ref<AI> enemy) const { return enemy && _until.Has(enemy); }
  double Remaining(Ref<AI> enemy) const;

  bool TryStart(Ref<AI> enemy, double seconds);  // false if it is in the state already
  bool Renew(Ref<AI> enemy, double seconds);     // from now on, even if that is less
  void Stop(Ref<AI> enemy);
  void Tick();
  void EndAll();

 private:
  double Now() const { return Clock ? Clock() : Time::Now(); }
  void End(Ref<AI> enemy) const;

  Table<Ref<AI>, double> _until;
  Callback<bool(AI&)> _begin;
  Callback<void(AI&)> _end;
};
