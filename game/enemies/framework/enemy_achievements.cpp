#include "game/enemies/framework/enemy_achievements.hpp"

#include "game/platform/achievements_provider.hpp"
#include "game/services/facade.hpp"

void EnemyAchievement::Earn() const {
  if (!Facade::AchievementsProvider) return;
  Facade::AchievementsProvider->Unlock(std::string(First)).Detach();
  Facade::AchievementsProvider->Increment(std::string(Counted), 1).Detach();
}
