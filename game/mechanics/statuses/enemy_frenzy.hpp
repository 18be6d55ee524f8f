// Makes an enemy attack its own side. The caller picks the first victim, and each new one.
#pragma once
#include "game/mechanics/statuses/enemy_status.hpp"

class EnemyFrenzy : public EnemyStatus<std::monostate> {
 public:
  static bool CanFrenzy(Ref<AI> enemy);
  static bool IsFrenzied(Ref<AI> enemy);
  static bool IsVictimFor(const AI& enemy, Ref<AI> other);
  static bool CanBeStruckBy(const AI& enemy, const AI& other);  // whether a frenzied `enemy` hits the layer of `other`
  static Ref<AI> NearestVictim(Ref<AI> enemy, float radius);

  static bool Begin(Ref<AI> enemy, Name key, Ref<AI> victim);
  static bool HasVictim(Ref<AI> enemy, Name key);                 // one that still lives
  static void Retarget(Ref<AI> enemy, Name key, Ref<AI> victim);  // does nothing if `victim` can't be one
  static void End(Ref<AI> enemy, Name key);

  void OnFrame() override;

 private:
  void Remove(Name key);
  void Hold(AI& enemy, bool isHeld) override;
};
