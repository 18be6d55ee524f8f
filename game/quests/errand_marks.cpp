// Once an errand is fulfilled, its marks end here, also those of what he is given for it later: it is the hero's own
// from then on. What he kept of one that he failed or let lapse stays marked, and is cursed when he wears it.
#include "engine/core/start_up.hpp"
#include "engine/core/wait.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/quests/quest_data.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

static bool IsFulfilled(const std::string& key) {
  const auto* errand = Facade::QuestsManager->QuestsPerStoreCache().Find(key);
  return errand && (*errand)->Quest().IsCompletedSuccessfully();
}

static void EndMarks() {
  using enum InventoryItemTags;
  for (auto& item : Facade::Storage->CurrentCharacterStorage().Inventory.Query<InventoryItem>()) {
    const auto* errand = item.StringTags.TryGetItem(EnumName(QuestGuid));
    if (!errand || !IsFulfilled(*errand)) continue;
    for (auto mark : {QuestGuid, MerchantOrderGuid}) item.StringTags.Remove(EnumName(mark));
  }
}

// A chest may give its piece when the errand is over already. It is marked only after it has come into the bag.
static Task<> EndMarksOfLatecomers(Ref<Gameplay> gameplay) {
  co_await Wait::NextFrame(gameplay);
  EndMarks();
}

START_UP(BeforeFirstScene, [] {
  Facade::QuestsManager->CacheCleared.Add(&EndMarks);  // another hero is played
  Facade::QuestsManager->QuestUpdated.Add([](Quest& quest) {
    if (quest.IsCompletedSuccessfully()) EndMarks();
  });
  Gameplay::HeroSpawned.Add([](Gameplay& gameplay) {
    Facade::Storage->CurrentCharacterStorage().Inventory.Equipment.PropertyAdded.Add(
        &gameplay, [&gameplay](const auto&...) { EndMarksOfLatecomers(&gameplay).Detach(); });
  });
});
