// Takes the marks off the items of an errand that is fulfilled, even off those that the hero is given later: they are
// his own from then on. Items of an errand that he let lapse stay marked, and are cursed when he wears them.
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

// The hero may still get an item of an errand that is over. It is marked only after it has come into the bag, so this
// waits a frame.
static Task<> EndMarksOfLatecomers(Ref<Gameplay> gameplay) {
  co_await Wait::NextFrame(gameplay);
  EndMarks();
}

START_UP(BeforeFirstScene, [] {
  Facade::QuestsManager->CacheCleared.Add(&EndMarks);  // another hero may be played now
  Facade::QuestsManager->QuestUpdated.Add([](Quest& quest) {
    if (quest.IsCompletedSuccessfully()) EndMarks();
  });
  Gameplay::HeroSpawned.Add([](Gameplay& gameplay) {
    Facade::Storage->CurrentCharacterStorage().Inventory.Equipment.PropertyAdded.Add(
        &gameplay, [&gameplay](const auto&...) { EndMarksOfLatecomers(&gameplay).Detach(); });
  });
});
