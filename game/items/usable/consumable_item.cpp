/*
 * Uses up items from a stack. Consume asks for the amount, lowers the count, and only then runs
 * the subclass's ConsumeInternal; a stack that has reached zero leaves the inventory last.
 */
#include "game/items/usable/consumable_item.hpp"

#include "engine/core/start_up.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(ConsumableItem);
START_UP(ResetStatics, [] { ConsumableItem::PickAmount = nullptr; });

std::vector<ContextButton> ConsumableItem::ContextItems() {
  return {{ContextButtonType::Neutral, "Consume", {this, &ConsumableItem::Consume}}};
}

Task<> ConsumableItem::Consume(Ptr<IInventoryItem> item) {
  const auto count = item->Count();
  if (!count || count->Value() < 1) co_return;
  std::optional<int> chosen = 1;
  if (PickAmount) chosen = co_await PickAmount(item, AllowMultiUse());

  // If the player picks 5 and only 3 are left by then, 3 are used. Declining counts as 0 and ends
  // on the next line.
  const int countToUse = std::min(chosen.value_or(0), count->Value());  // the stack may have shrunk meanwhile
  if (countToUse < 1) co_return;
  *count -= countToUse;
  // Guarded, so that an exception in the effect doesn't skip the removal of an empty stack below.
  Guarded(this, [&] { ConsumeInternal(countToUse); });
  if (count->Value() > 0) co_return;

  auto& stacks = Facade::Storage->CurrentCharacterStorage().Inventory.Stackables;
  for (auto& stack : stacks.Items())
    if (stack.DataGuid == Guid()) {
      stacks.Remove(stack);
      // The removal changes the collection that the loop runs over, so the loop must end here.
      break;
    }
}

void ConsumableItem::Unpack(std::vector<Reward> contents) {
  SoundManager::PlaySfx2D("AudioEffect-coins-burst-use-item").Detach();
  Facade::RewardsReceiver->ReceiveWithConfirmationWindow(std::move(contents)).Detach();
}
