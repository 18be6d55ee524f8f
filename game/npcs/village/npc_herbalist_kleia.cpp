// The herbalist Kleia trades only with those who have gathered for her. Until then her errand stands in the place of
// her wares.
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/npcs/conversation.hpp"
#include "game/npcs/shopkeepers/shopkeeper.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/quests/quest_definitions.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

// Added to the object of her Shopkeeper component, which says her lines.
class Npc_Herbalist_Kleia : public Component, public IAdditionalInteraction {
 public:
  Ref<IInteractable> Interactable() override { return _merchant; }
  LocString Name() const override { return {"Master", "Trade"}; }
  Task<Ptr<Sprite>> IconProvider() override { return _merchant->IconProvider(); }
  void Interact(PlayerInteractor&) override { Converse().Detach(); }

  void OnFirstFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override { _speech.Validate(check); }

 private:
  static ThePowerOfNature& Errand() { return HeroQuests().ThePowerOfNature; }
  Task<> Converse();
  void BeginQuest();
  void CompleteQuest();
  void TakeHerbs() const;

  Ref<Shopkeeper> _merchant;
  Ptr<QuestFlowerItem> _questItem;
  std::vector<Ref<IInteraction>> _initialInteractions;

  Conversation _speech{this};
  TalkList _entries1{_speech, "Kleia-{0}", 2, "{0}-initial"};
  TalkList _entries2{_speech, "Kleia-3", 1, "{0}-completed"};
};
REGISTER_TYPE(Npc_Herbalist_Kleia);

void Npc_Herbalist_Kleia::Describe(Fields& f) {
  f("guid", _speech.Id, Fill::Required);
  f("merchant", _merchant, Fill::Self);
  f("questItem", _questItem, Fill::Required);
}

void Npc_Herbalist_Kleia::OnFirstFrame() {
  _merchant->ShowDialogOnDetected = Errand().IsCompletedSuccessfully();
  if (Errand().IsCompletedSuccessfully()) return;
  _initialInteractions = std::exchange(_merchant->AllInteractions, {this});
}

Task<> Npc_Herbalist_Kleia::Converse() {
  if (Errand().IsCompletedSuccessfully()) co_return;  // she is still saying her thanks, and trades after that
  const bool isGathered = Errand().GatherEleosia.IsCompletedSuccessfully();
  if (!isGathered && _entries1.IsOver() && Facade::DialogueOverlay->EndLineBefore(this))
    co_return;  // the press has ended her last line, instead of repeating it
  const auto line = _merchant->Say((isGathered ? _entries2 : _entries1).Next(), this);
  if (isGathered) CompleteQuest();
  co_await line->WaitForCompletion();
  if (!isGathered)
    BeginQuest();
  else if (Alive())
    _merchant->AllInteractions = _initialInteractions;
}

void Npc_Herbalist_Kleia::BeginQuest() {
  if (_entries1.Heard() > 0) MarkActive(Errand().GatherEleosia);
}

// Called when her line begins, so that a press during the line doesn't begin it again.
void Npc_Herbalist_Kleia::CompleteQuest() {
  MarkCompleted(Errand().BringTheHerbs);
  MarkCompleted(Errand());
  TakeHerbs();
}

void Npc_Herbalist_Kleia::TakeHerbs() const {
  Inventory& bag = Facade::Storage->CurrentCharacterStorage().Inventory;
  while (InventoryExtensions::HasItem(bag, *_questItem))
    InventoryExtensions::RemoveItems(bag, *_questItem, InventoryExtensions::GetItemsCount(bag, *_questItem));
}
