// Turns an enemy against its own side. Whoever does so picks the victims and looks for new ones.
#pragma once
#include "game/mechanics/statuses/enemy_status.hpp"

class EnemyFrenzy : public EnemyStatus<std::monostate> {
 public:
  static bool CanFrenzy(Ref<AI> enemy);
  static bool IsFrenzied(Ref<AI> enemy);
  static bool IsVictimFor(const AI& enemy, Ref<AI> other);
  static bool CanBeStruckBy(const AI& enemy, const AI& other);  // by the layers on which its side strikes
  static Ref<AI> NearestVictim(Ref<AI> enemy, float radius);

  static bool Begin(Ref<AI> enemy, Name key, Ref<AI> victim);
  static bool HasVictim(Ref<AI> enemy, Name key);                 // who still lives
  static void Retarget(Ref<AI> enemy, Name key, Ref<AI> victim);  // nothing changes if he is none for it
  static void End(Ref<AI> enemy, Name key);

  void OnFrame() override;

 private:
  void Remove(Name key);
  void Hold(AI& enemy, bool isHeld) override;
};
