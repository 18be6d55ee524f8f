// The old hermit of the forest, whose roof has come down.
#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/story_npc.hpp"
#include "game/quests/roads/fix_the_roof.hpp"
#include "game/save/schema/storage.hpp"

class Npc_ForestElder_Evandros : public StoryNpc {
 public:
  Npc_ForestElder_Evandros()
      : StoryNpc({.Name = "Evandros",
                  .Role = "Old Hermit",
                  .TurnsToHero = false,
                  .Idle = "Chair_Sit_Idle_6",
                  .Gestures = {.Layer = 1}}) {}
  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("fixRoofRewards", _fixRoofRewards);
    f("plankData", _plankData, Fill::Required);
  }

 private:
  bool OwesThanks() const { return Quests().FixTheRoof.ReturnToTheOldMan.IsActive() && _entries.Heard() >= 2; }

  TalkList& NextList() override { return _entries; }
  bool RepeatsHimself() override { return OwesThanks() || StoryNpc::RepeatsHimself(); }
  Task<> Converse() override {
    if (!OwesThanks()) {
      co_await StoryNpc::Converse();
      co_return;
    }
    const Conversation::Line line(_speech, TalkList::Entry("Evandros-reward"));
    co_await line.Ended();
    Complete(Quests().FixTheRoof.ReturnToTheOldMan);
    if (Complete(Quests().FixTheRoof)) GrantQuestRewards(_fixRoofRewards, "Npc_ForestElder_Evandros").Detach();
    ReceiveRewards();
  }
  void LineEnded(TalkList&, LineEnd) override { ReceiveRewards(); }
  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    ReceiveRewards();
  }

  void ReceiveRewards() {
    if (_entries.Heard() >= 2) CountPlanks();
    if (_entries.Heard() >= 3) Begin(Quests().EchoesInTheStone.SeekTheStoneSentinels);
  }
  void CountPlanks() {
    const Inventory& bag = Facade::Storage->CurrentCharacterStorage().Inventory;
    Begin(Quests().FixTheRoof.FindThePlanks);
    FindThePlanksQuestObserver::NoteFound(InventoryExtensions::GetItemsCount(bag, *_plankData));
  }

  TalkList _entries{_speech, "Evandros-{0}", 3};
  std::vector<Reward> _fixRoofRewards;
  Ptr<ItemData> _plankData;
};
REGISTER_TYPE(Npc_ForestElder_Evandros);
