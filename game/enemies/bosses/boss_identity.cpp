#include "game/enemies/bosses/boss_identity.hpp"

#include "engine/data/types.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/facade.hpp"

void BossIdentity::Unlock() const {
  if (Achievement && Facade::AchievementsProvider) Facade::AchievementsProvider->Unlock(*Achievement).Detach();
}

void BossIdentity::Report() const {
  if (!ReportedAs.empty()) FirebaseAnalyticsProvider::BossKilled(ReportedAs);
}

void BossIdentity::Describe(Fields& f) {
  f("name", Title);
  f("subTitle", SubTitle);
  f("achievement", Achievement);
  f("reportedAs", ReportedAs);
}
