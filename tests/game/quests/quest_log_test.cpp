/*
 * Shows two quests one after the other in the details of the quest window, where the first learns
 * its rewards a second late. Present is detached each time, so its loading overlaps with the next
 * call, and a late answer must not reach the details of another quest. The saved states are set
 * before the window opens, and one is changed at the end to see the open details follow.
 */
#include "game/items/views/i_inventory_item.hpp"
#include "game/quests/story_quest_data.hpp"
#include "game/quests/ui/ui_quest_details.hpp"
#include "game/quests/ui/window_quests.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
using QuestLogTest = KitTest;

// A quest that loads its rewards late.
struct Bounty : StoryQuestData {
  using StoryQuestData::StoryQuestData;
  bool KeepsStepOrder() const override { return true; }
  Task<std::vector<Reward>> LoadRewardsAsync() override {
    // Longer than the gap between the two Present calls but shorter than the 1.5 s that the test
    // then waits.
    co_await Wait::Seconds(1, this);
    co_return std::vector{Reward(Assets::Load<ItemData>("Item-Hide").Result(), 3)};
  }
};
}  // namespace

TEST_F(QuestLogTest, TheDetailsFollowTheQuestAndShowWhatItPromisesIfItIsStillShown) {
  auto& saved = HeroSave().Progress.Quests.TheSavedHarvest;
  saved.FieldOfDanger.State = Quest::States::Completed;
  saved.ABrokenCart.State = Quest::States::Active;
  const auto row = std::ranges::find(StoryQuests(), "TheSavedHarvest", &StoryQuest::Key);
  const auto bounty = Make<Bounty>(*row);
  Open(WindowOf<Window_Quests>);
  const auto details = Ui.Find("Quests/details").Find<UIQuestDetails>();

  details->Present(bounty).Detach();
  details->Present(Make<StoryQuestData>(*row)).Detach();  // before the first knows its rewards
  Step(1.5);
  // The bounty's rewards have arrived by now, but the details show the other quest, so they must
  // be dropped.
  EXPECT_FALSE(Ui.Has("rewardsTemplate"));
  EXPECT_EQ(Ui.Read("stepTemplate[1]/label"), "Field of danger");  // completed steps come last

  details->Present(bounty).Detach();
  Step(1.5);
  EXPECT_EQ(Ui.Read("stepTemplate[0]/label"), "Field of danger");  // this quest keeps the order of its steps
  EXPECT_EQ(Ui.Find("rewardsTemplate/itemTemplate").Find<UIInventoryItem>()->Item()->Data()->Name().Resolve(),
            Assets::Load<ItemData>("Item-Hide").Result()->Name().Resolve());

  // Present isn't called again: the open details have to notice the change in the save themselves.
  saved.MissingWheels.State = Quest::States::Active;
  Step(0.1);
  EXPECT_EQ(Ui.Read("stepTemplate[2]/label"), "Missing wheels");
}
