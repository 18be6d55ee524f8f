#include "game/services/achievements/achievements_data_provider.hpp"

#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/direct_asset_loader.hpp"

REGISTER_TYPE(AchievementIdData);

Task<> AchievementsDataProvider::InitializeIfNeeded() {
  if (IsInitialized()) co_return;
  auto all = co_await DirectAssetLoader::LoadAssetsAsync<AchievementIdData>({"achievements"});
  _achievements = Catalogue<std::string, AchievementIdData>(all, [](auto& one) { return one.ApiId(); });
}
