// Dorion in the swamp, whose wounded guard needs a potion. Later he keeps his storage in the village and the great
// city, as another class.
#include "game/items/definitions/item_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/npcs/story_npc.hpp"
#include "game/ui/windows/items/giving/window_give_item_selection.hpp"
#include "game/ui/windows/items/item_flags.hpp"

namespace {
bool IsPotion(IInventoryItem& item) { return item.Data()->ItemCategory().Is(ItemCategory::Potion); }
bool IsNotWorn(IInventoryItem& item) { return !ItemFlags::IsEquipped(item); }
}  // namespace

class Npc_FreightMaster_Dorion_InSwamp : public StoryNpc {
 public:
  Npc_FreightMaster_Dorion_InSwamp() : StoryNpc({.Name = "Dorion", .Role = "Freight Master", .Idle = "Think_Idle"}) {}

  void OnCreated() override {
    StoryNpc::OnCreated();
    Guard().State.ValueChanged.Add(this, [this](const auto&) { InteractionsChanges.Raise(*this); });  // Name() changes
  }
  bool CanInteract() const override {
    return StoryNpc::CanInteract() && Quests().LostInTheGreen.SpeakWithTheFreighter.State != Quest::States::None;
  }
  LocString Name() const override { return {"Master", ::Name(Guard().IsActive() ? "Give Heal Potion" : "Talk")}; }

 private:
  static constexpr int LinesBeforeTheGuard = 3;
  static SubQuest& Guard() { return Quests().LostInTheGreen.HealTheWoundedGuard; }

  TalkList& NextList() override { return _entries; }

  Task<> Converse() override {
    if (StartQuest()) co_return;  // the first press while he asks for a potion lets him finish
    if (Guard().IsActive() && !co_await HealGuard()) co_return;
    if (!Alive()) co_return;
    const Conversation::Line line(_speech, _entries.Next());
    co_await line.Ended();
    StartQuest();
  }

  Task<bool> HealGuard() {
    const auto potion =
        co_await AskForItems({{.Filter = &IsPotion, .InteractionValidation = &IsNotWorn}}, "give-potion");
    if (potion.empty()) co_return false;
    Complete(Guard());
    Complete(Quests().LostInTheGreen);
    co_return true;
  }

  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    StartQuest();
  }
  bool StartQuest() {  // returns whether the guard's step has begun only now
    if (_entries.Heard() < LinesBeforeTheGuard) return false;
    Complete(Quests().LostInTheGreen.SpeakWithTheFreighter);
    return Begin(Guard());
  }

  TalkList _entries{_speech, "Dorion-{0}", 5};
};
REGISTER_TYPE(Npc_FreightMaster_Dorion_InSwamp);
