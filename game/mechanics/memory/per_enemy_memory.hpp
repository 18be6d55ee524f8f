// What a power remembers of single enemies. An enemy that dies or is destroyed is forgotten.
#pragma once
#include "engine/core/table.hpp"
#include "game/enemies/framework/ai.hpp"

template <class T> class PerEnemyMemory : public Entity {
 public:
  using Entity::Entity;

  int Count() const { return _entries.Count(); }
  const T* Recall(Ref<AI> enemy) const { return enemy ? _entries.Find(enemy) : nullptr; }  // or null
  void Remember(Ref<AI> enemy, T value) {
    if (!enemy) return;
    if (!std::exchange(_isListening, true)) Health::S_Death.Add(this, &PerEnemyMemory::OnDeath);
    _entries.RemoveIf([this](Ref<AI> other, const T& old) { return !other || IsStale(old); });
    _entries[enemy] = std::move(value);
  }
  void Forget(Ref<AI> enemy) { _entries.Remove(enemy); }
  void Clear() { _entries.Clear(); }

 protected:
  virtual bool IsStale(const T&) const { return false; }  // whether the value can be dropped

 private:
  void OnDeath(const DamageTakenEventArgs& death) { Forget(death.Sender->FindAbove<AI>(true)); }

  Table<Ref<AI>, T> _entries;
  bool _isListening = false;
};

// When each enemy may be affected again, in game time.
class PerEnemyTimer : public PerEnemyMemory<double> {
 public:
  using PerEnemyMemory::PerEnemyMemory;

  bool IsReady(Ref<AI> enemy) const { return Remaining(enemy) <= 0; }
  double Remaining(Ref<AI> enemy) const {
    const double* readyAt = Recall(enemy);
    return readyAt ? std::max(*readyAt - Time::Now(), 0.) : 0;
  }
  void Start(Ref<AI> enemy, double seconds) { Remember(enemy, Time::Now() + seconds); }
  bool TryStart(Ref<AI> enemy, double seconds) {  // false if the timer still runs
    if (!enemy || !IsReady(enemy)) return false;
    Start(enemy, seconds);
    return true;
  }

 protected:
  bool IsStale(const double& readyAt) const override { return readyAt <= Time::Now(); }
};

// Remembers a state for each enemy, as a number that the power chooses.
class PerEnemyFlag : public PerEnemyMemory<int> {
 public:
  using PerEnemyMemory::PerEnemyMemory;

  bool Has(Ref<AI> enemy, int state) const {
    const int* now = Recall(enemy);
    return now && *now == state;
  }
  bool TrySet(Ref<AI> enemy, int state) {  // false if the enemy is already in this state
    if (!enemy || Has(enemy, state)) return false;
    Remember(enemy, state);
    return true;
  }
};
