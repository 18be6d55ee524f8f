// Reports the gold that a hero holds to the achievements, a few seconds after it has changed.
#pragma once
#include "engine/core/core.hpp"

struct CharacterStorage;

class GoldAchievementObserver : public Entity {
 public:
  GoldAchievementObserver(const Entity& whole, CharacterStorage& characterStorage);

 private:
  Task<> ReportSoon();

  Ref<CharacterStorage> _characterStorage;
  bool _scheduled = false;
};
