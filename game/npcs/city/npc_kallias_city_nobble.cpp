// The Archon of the mountain city, with whom the story ends for now.
#include "engine/data/types.hpp"
#include "game/app/rewards/hero_at_ease.hpp"
#include "game/items/definitions/currency_as_item_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/story_npc.hpp"
#include "game/save/schema/storage.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

class Npc_Kallias_CityNobble : public StoryNpc {
 public:
  Npc_Kallias_CityNobble()
      : StoryNpc({.Name = "Kallias",
                  .Role = "Archon",
                  .TurnsToHero = false,
                  .Idle = "None",
                  .IdleLayer = 1,
                  .Gestures = {.Layer = 1}}) {}

  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("rewardsStartQuest", _rewardsStartQuest);
    f("rewardsEndQuest", _rewardsEndQuest);
    f("removeOnInteraction", _removeOnInteraction);
  }

 private:
  static constexpr const char* Source = "Npc_Kallias_CityNobble";

  static Inventory& Bag() { return Facade::Storage->CurrentCharacterStorage().Inventory; }

  TalkList& NextList() override {
    if (Quests().TheMountainCity.DeliverEvanderLetter.State == Quest::States::None) return _unavailable;
    return Quests().TheCanyonThreat.DefeatTheCreature.IsCompletedSuccessfully() ? _closing : _opening;
  }

  void LineEnded(TalkList& said, LineEnd) override {
    if (&said == &_unavailable) return;
    const bool isLetterNew = TakeLetter();
    if (!said.IsOver()) return;
    std::vector<Reward> owed = IsOwedForAid(isLetterNew) ? _rewardsStartQuest : std::vector<Reward>();
    if (&said == &_closing) {
      EndStory(std::move(owed));
      return;
    }
    Begin(Quests().TheCanyonThreat.FindTheAbandonedTemple);
    GrantQuestRewards(owed.empty() ? MissingStartQuestItems() : std::move(owed), Source).Detach();
  }

  bool TakeLetter() {
    if (_removeOnInteraction) InventoryExtensions::RemoveItems(Bag(), *_removeOnInteraction, 1);
    return Complete(Quests().TheMountainCity.DeliverEvanderLetter);
  }

  // Only the Archon begins this step, so if it begins now, he owes the reward for it. Older saves may have completed it
  // while the letter, and with it the reward, was still to be given.
  static bool IsOwedForAid(bool isLetterNew) {
    SubQuest& aid = Quests().TheMountainCity.HelpTheArchon;
    return Begin(aid) || (isLetterNew && aid.IsCompletedSuccessfully());
  }

  // A hero who has lost what he needs for the journey can ask for it again, but not for money.
  std::vector<Reward> MissingStartQuestItems() const {
    std::vector<Reward> missing;
    for (const Reward& reward : _rewardsStartQuest) {
      if (!reward.Item || As<CurrencyAsItemData>(reward.Item.Get())) continue;
      const Guid guid = reward.Item->Guid();
      const bool hasIt = std::ranges::any_of(Bag().Query<InventoryItem>(),
                                             [&](const InventoryItem& item) { return item.DataGuid.Value() == guid; });
      if (!hasIt) missing.push_back(Reward(reward.Item));
    }
    return missing;
  }

  void EndStory(std::vector<Reward> owed) {
    auto& quests = Quests();
    Complete(quests.TheMountainCity.HelpTheArchon);
    const bool isFirst = Complete(quests.TheMountainCity);
    Complete(quests.TheCanyonThreat.ReturnToTheArchon);
    Complete(quests.TheCanyonThreat);
    Complete(quests.AcropolisOfGods.InquireAtMountainCity);
    Begin(quests.AcropolisOfGods.LeadToTheMountainPeakV2);
    Complete(quests.AcropolisOfGods.LocateTheAcropolis);
    if (isFirst) owed.insert(owed.end(), _rewardsEndQuest.begin(), _rewardsEndQuest.end());
    RewardAndTellTheEnd(std::move(owed)).Detach();
  }

  // If the game was closed before the player could read that the story ends here, the Archon's next talk tells it.
  static Task<> RewardAndTellTheEnd(std::vector<Reward> rewards) {
    constexpr double Pause = 2;
    const auto isTold = [] { return Quests().ShowIsInDevelopmentIndicatorV1.Value(); };
    co_await GrantQuestRewards(std::move(rewards), Source);
    if (isTold()) co_return;
    co_await UntilHeroAtEase(Pause);
    if (isTold()) co_return;
    co_await WindowManager::OpenWindowAsync(WindowHandlers::InDevGameEnd);
  }

  std::vector<Reward> _rewardsStartQuest, _rewardsEndQuest;
  Ptr<ItemData> _removeOnInteraction;
  TalkList _opening{_speech, "Kallias-start-{0}", 4, "{0}-begin"};
  TalkList _closing{_speech, "Kallias-end-{0}", 3, "{0}-completed"};
  TalkList _unavailable{_speech, "Kallias-cant-talk", 1, "{0}-cant-talk"};
};
REGISTER_TYPE(Npc_Kallias_CityNobble);
