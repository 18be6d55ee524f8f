// The marks of errands end here and nowhere else: once the errand is done or has failed, or has lapsed with its day.
// What the hero still has of it is his own from then on.
#include "engine/core/start_up.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/quests/quest_data.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

static bool IsErrandOpen(const std::string& key) {
  const auto* errand = Facade::QuestsManager->QuestsPerStoreCache().Find(key);
  return errand && !(*errand)->Quest().IsEnded();
}

static void EndMarks() {
  using enum InventoryItemTags;
  for (auto& item : Facade::Storage->CurrentCharacterStorage().Inventory.Query<InventoryItem>()) {
    const auto* errand = item.StringTags.TryGetItem(EnumName(QuestGuid));
    if (!errand || IsErrandOpen(*errand)) continue;
    for (auto mark : {QuestGuid, MerchantOrderGuid}) item.StringTags.Remove(EnumName(mark));
  }
}

START_UP(BeforeFirstScene, [] {
  Facade::QuestsManager->CacheCleared.Add(&EndMarks);  // another hero is played, or errands have lapsed
  Facade::QuestsManager->QuestUpdated.Add([](Quest& quest) {
    if (quest.IsEnded()) EndMarks();
  });
});
