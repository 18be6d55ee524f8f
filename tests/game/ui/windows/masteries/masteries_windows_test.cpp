/*
 * Plays through the mastery windows on a real save: learning nodes, filling skill slots, changing
 * trees and choosing a place for a tree. The fixture writes levels and points straight into the
 * hero's save, opens a window and then clicks as a player would. Learned points stay temporary
 * until they are confirmed, and several tests check what becomes of them when the player leaves
 * first. Two further tests look at the data and at the layout: each node needs a place in a tree,
 * and names that overlap are pushed apart.
 */
#include <set>

#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/ui/kit/overlays/tooltip.hpp"
#include "game/ui/windows/masteries/tree/ui_mastery_tree.hpp"
#include "game/ui/windows/masteries/tree/ui_mastery_tree_name_spread.hpp"
#include "game/ui/windows/masteries/ui_mastery_skills_slots_selection.hpp"
#include "game/ui/windows/masteries/ui_mastery_skills_slots_selection_panel.hpp"
#include "game/ui/windows/masteries/window_masteries_active_mastery_slot_indicator.hpp"
#include "game/ui/windows/masteries/window_mastery.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

// The name alone is enough for WindowOf. It is declared outside the unnamed namespace, because
// inside it would be a different type.
class Window_Masteries;

namespace {
class MasteryWindows : public KitTest {
 protected:
  static Masteries& Saved() { return HeroSave().Progress.Player.Masteries; }
  // Gives a reference into the save, so assigning to it sets the level without spending a point.
  static ObservableProperty<int>& LevelOf(std::string_view node) {
    return Load<MasterySkillData>(node)->StoreMasterySkill().Level;
  }
  static void OpenTree(std::string_view tree) {
    Finish(Window_Mastery::OpenTree(Load<MasteryData>(tree), MasteryWindowMode::Upgrade));
    Step(Animation);
  }
  // Needs an open tree and a free point. The first click selects the node, which fills the info
  // panel with the button for the second.
  void Learn(std::string_view node) {
    Click(node);
    Click("infoPanel/upgrade");
  }
  void Click(std::string_view what) {
    Ui.Click(what);
    Step(Animation);
  }
  // Works only while the Masteries window is open, as it searches below that window.
  std::vector<Ref<Window_Masteries_ActiveMasterySlotIndicator>> Places() {
    return Ui.Find("Masteries").FindAllBelow<Window_Masteries_ActiveMasterySlotIndicator>();
  }
};
}  // namespace

TEST_F(MasteryWindows, APointThatWasNotAppliedTakesItsSkillOutOfTheSlot) {
  Saved().AvailableMasteriesCount = 1;
  Saved().FreePoints = 2;
  OpenTree("Mastery-Spirit");
  Learn("Mastery-Spirit-Base");
  Learn("Mastery-Spirit-SummonZombie");
  // A reference to the saved slot, so the check after closing sees what the window did to it.
  auto& slot = Saved().ActiveSkillSlots[1];
  slot = Load<MasterySkillData>("Mastery-Spirit-SummonZombie")->Guid();
  // Closing without applying gives both points back. The skill is then no longer learned and must
  // not stay in its slot.
  Click("closeButton");
  EXPECT_EQ(slot.Value(), "");
  EXPECT_EQ(MasteryPoints::Free(), 2);
}

TEST_F(MasteryWindows, TheChoiceStaysOpenForTheNextSlotWhileItLeavesTheFirst) {
  LevelOf("Mastery-Spirit-Base") = 1;
  OpenTree("Mastery-Spirit");
  const auto slots = Ui.Find("MasteryTree").FindAllBelow<UIMasterySkillsSlotsSelection_Slot>();
  const auto choice = Ui.Find("MasteryTree").FindBelow<UIMasterySkillsSlotsSelectionPanel>(true);
  choice->Show(*slots.at(0));
  Step(Animation);
  choice->Hide();
  // A single frame, so the second Show comes while the panel is still on its way out. The end of
  // the first hiding must not close the new choice.
  Step();
  choice->Show(*slots.at(1));
  Step(Animation);
  EXPECT_TRUE(choice->IsInSelection());
}

TEST_F(MasteryWindows, GoingToAnotherTreeAsksBeforeChangesAreLost) {
  Saved().AvailableMasteriesCount = 2;
  Saved().FreePoints = 1;
  // Both trees are begun, so there is a second place with a mastery to go to. The search below
  // relies on that.
  LevelOf("Mastery-Rogue-Base") = 1;
  LevelOf("Mastery-Spirit-Base") = 1;
  OpenTree("Mastery-Spirit");
  Learn("Mastery-Spirit-LifeChanneling");
  const auto places = Ui.Find("MasteryTree").FindAllBelow<Window_Masteries_ActiveMasterySlotIndicator>();
  const auto other =
      *std::ranges::find_if(places, [](auto& place) { return place->Mastery() && !place->IsSelected(); });

  // The first wait lets the question appear, the second lets the answer take effect.
  auto leave = [&](std::string_view answer) {
    other->Find<UiButton>()->Clicked.Raise();
    Step(Animation);
    Click(answer);
    Step(Animation);
  };
  // Cancelling keeps the tree and the unconfirmed point, while agreeing drops the point and
  // changes the tree.
  leave("cancel");
  EXPECT_EQ(Ui.Read("MasteryTree/title"), "Spirit");
  EXPECT_EQ(MasteryPoints::AllTempPoints(), 1);
  leave("yes");
  EXPECT_EQ(Ui.Read("MasteryTree/title"), "Rogue");
  EXPECT_EQ(MasteryPoints::AllTempPoints(), 0);
}

TEST_F(MasteryWindows, APlaceHoldsATreeIsFreeOrSaysWhatOpensIt) {
  // With two masteries available, one of them taken, the three places show the three states:
  // taken, free and locked.
  Saved().AvailableMasteriesCount = 2;
  LevelOf("Mastery-Warfare-Base") = 1;
  Open(WindowOf<Window_Masteries>);
  const auto places = Places();
  ASSERT_EQ(places.size(), 3u);
  EXPECT_EQ(places[0]->Mastery(), Load<MasteryData>("Mastery-Warfare"));
  EXPECT_FALSE(places[1]->Mastery());

  const auto tooltip = Ui.Find("Masteries").FindBelow<Tooltip>(true);
  // A free place needs no explanation, but the locked one answers the same click with a tooltip.
  places[1]->Find<UiButton>()->Clicked.Raise();
  EXPECT_FALSE(tooltip->IsShown());
  places[2]->Find<UiButton>()->Clicked.Raise();
  EXPECT_TRUE(tooltip->IsShown());

  Load<MasterySkillData>("Mastery-Hunting-Base")->StoreMasterySkill().TemporaryMasteryPoints = 1;
  Step(2 * Frame);
  EXPECT_TRUE(places[1]->Mastery());  // points that aren't confirmed yet count, too
}

TEST_F(MasteryWindows, EveryNodeThatCanBeLearnedHasAPlace) {
  // Starts with every node and strikes out those that a tree presents. Comparing the rest with an
  // empty set makes a failure print the names of the missing nodes.
  std::set<std::string> hidden;
  for (const auto& node : Assets::LoadAll<MasterySkillData>("masteries").Result()) hidden.insert(node->AssetName());
  for (const auto& tree : Facade::Masteries)
    for (auto presenter : Spawn(tree->UiMasteryTreeTemplate.Key()).Find<UIMasteryTree>()->Presenters())
      hidden.erase(presenter->Mastery()->AssetName());
  EXPECT_EQ(hidden, std::set<std::string>());
}

TEST(MasteryTreeNames, OverlappingOnesMoveApart) {
  struct Case {
    Rect A, B;
    float Left, Right;
  };
  // Left and Right are the shifts of A and B. In the first case the boxes share 10 - 6 = 4 units
  // of width, so each gives way by 2. Identical boxes share 10 and move by 5 each.
  constexpr Case Cases[]{{{{0, 0}, {10, 2}}, {{6, 0}, {16, 2}}, -2, 2},
                         {{{6, 0}, {16, 2}}, {{0, 0}, {10, 2}}, 2, -2},       // whichever comes first
                         {{{0, 0}, {10, 2}}, {{0, 0}, {10, 2}}, -5, 5},       // the earlier one goes to the left
                         {{{0, 0}, {10, 2}}, {{6, 2}, {16, 4}}, 0, 0},        // one above the other
                         {{{0, 0}, {10, 2}}, {{9.995f, 0}, {20, 2}}, 0, 0}};  // too little to be seen
  for (const Case& c : Cases) {
    const Rect boxes[]{c.A, c.B};
    // The shifts come back in the order of the boxes passed in, not in their order on the screen.
    EXPECT_EQ(UIMasteryTreeNameSpread::Spread(boxes, 0), (std::vector{c.Left, c.Right}));
  }
}
