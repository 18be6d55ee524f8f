// The catalogue of achievements.
#pragma once
#include <optional>
#include <string>

#include "engine/core/task.hpp"
#include "game/services/catalogue.hpp"

class AchievementIdData;

class IAchievementsDataProvider : public Entity {
 public:
  virtual bool IsInitialized() const = 0;
  virtual const Catalogue<std::string, AchievementIdData>& AllAchievements() const = 0;  // by id; throws until loaded
  virtual Task<> InitializeIfNeeded() = 0;  // loads the achievements; fails if two have the same id
};

class AchievementsDataProvider : public IAchievementsDataProvider {
 public:
  bool IsInitialized() const override { return _achievements.has_value(); }
  const Catalogue<std::string, AchievementIdData>& AllAchievements() const override { return _achievements.value(); }
  Task<> InitializeIfNeeded() override;

 private:
  std::optional<Catalogue<std::string, AchievementIdData>> _achievements;
};
