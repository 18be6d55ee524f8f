#include "engine/ui/layout/ui_grid.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/windows/quick_menu/quick_menu_waiting.hpp"
#include "game/ui/windows/quick_menu/window_quick_menu.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
class QuickMenu : public KitTest {
 protected:
  static Task<> OpenRules() { co_await WindowManager::OpenWindowAsync(WindowHandlers::ArenaRules); }

  static void MakeEverythingWait() {
    HeroSave().Mail.Create("gift", {});
    auto& hero = HeroSave().Progress.Player;
    hero.Level.Experience = hero.Level.CalculateExperience(5) + 12;
    hero.Masteries.FreePoints = 2;
    QuickMenuWaiting::DailyGift = [] { return Callback<Task<>()>(&OpenRules); };
    QuickMenuWaiting::Dungeons = [] {
      return QuickMenuWaiting::DungeonWeek{true, {30, 0, 0}, {{4, 9, 0}}, {&OpenRules}};
    };
    QuickMenuWaiting::Offers = [] {
      const DateTime now = Facade::DateTimeProvider->UtcNow();
      return std::vector<QuickMenuWaiting::RunningOffer>{{now, {}, &OpenRules}, {now.AddHours(26.51), {}, &OpenRules}};
    };
  }
  UiGrid& Grid() { return *Ui.Find("grid").Find<UiGrid>(); }
  static bool IsLeaving() { return Facade::LoadingScreen->HasObserved("exit to menu"); }
};
}  // namespace

TEST_F(QuickMenu, FitsTheScreenAndShowsWhatWaits) {
  QuickMenuWaiting::DailyGift = nullptr;  // otherwise the shop would offer a gift
  Open(WindowOf<Window_QuickMenu>);
  EXPECT_FALSE(Ui.Has("strip") || Ui.Has("grid/map") || Ui.Has("grid/masteries"));
  EXPECT_EQ(Grid().CellSize(), (Vec2{179, 175}));
  EXPECT_EQ(Grid().Area().OffsetMax().Y, -240);

  MakeEverythingWait();
  Ui.Screen(2100, 1080);
  Step(1.1);
  EXPECT_EQ(Grid().CellSize(), (Vec2{194, 190}));
  EXPECT_EQ(Grid().Area().OffsetMax().Y, -372);
  EXPECT_EQ(Ui.Read("hero/level"), "Level 5");
  EXPECT_TRUE(Ui.Read("hero/experience").starts_with("12 / "));
  EXPECT_EQ(Ui.Read("card[1]/subtitle"), "1d 6h · 4/9");
  EXPECT_EQ(Ui.Read("more/label"), "+2");

  Ui.Click("more");
  Step(Animation);
  std::string titles;
  for (int row = 0; row < 5; ++row) titles += Ui.Read(fmt::format("rowTemplate[{}]/title", row)) + ", ";
  EXPECT_EQ(titles, "Mail, Week ends, Daily gift, Masteries, Offer, ");
  EXPECT_TRUE(Ui.Read("rowTemplate[4]/subtitle").starts_with("26:30:"));
  Ui.Click("rowTemplate[2]");
  Step(Animation);
  EXPECT_EQ(Topmost(), "Window-ArenaRules");
  EXPECT_EQ(WindowManager::ActiveWindows.Windows().size(), 2u);
}

TEST_F(QuickMenu, AKindThatFailsLeavesTheOthers) {
  MakeEverythingWait();
  QuickMenuWaiting::Dungeons = []() -> QuickMenuWaiting::DungeonWeek { throw std::runtime_error("no calendar"); };
  EXPECT_EQ(QuickMenuWaiting::Collect().size(), 4u);
  EXPECT_EQ(QuickMenuWaiting::ReminderCount(), 0);
  EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST(QuickMenuDungeons, TheEndOfTheWeekComesBeforeRewards) {
  const std::vector<QuickMenuWaiting::DungeonState> states{{9, 9, 1}, {4, 9, 0}, {4, 9, 3}, {2, 9, 3}};
  auto pick = [](std::span<const QuickMenuWaiting::DungeonState> some, bool trusted, TimeSpan left) {
    const auto picked = QuickMenuWaiting::PickDungeon(some, trusted, left);
    return picked ? fmt::format("{} {} {}", int(picked->Reason), picked->Index, picked->Uncollected) : "none";
  };
  EXPECT_EQ(pick(states, true, {47, 59, 59}), "0 1 0");
  EXPECT_EQ(pick(states, true, {48, 0, 0}), "1 2 7");
  EXPECT_EQ(pick(states, true, {}), "1 2 7");
  EXPECT_EQ(pick(std::span(states).first(1), true, {1, 0, 0}), "1 0 1");
  EXPECT_EQ(pick(std::span(states).subspan(1, 1), false, {1, 0, 0}), "none");
}

TEST_F(QuickMenu, LeadsToTheMenuByTouch) {
  UiDriver finger(UiDriver::By::Touch);
  finger.Click(Vec2{5, 5});
  Open(WindowOf<Window_QuickMenu>);
  EXPECT_EQ(Focused(), "");
  finger.Click("exit");
  Step(Animation);
  finger.Click("yes");
  EXPECT_TRUE(IsLeaving());
}

TEST_F(QuickMenu, LeadsToTheMenuByGamepadWhoseFocusStaysInTheTopmostWindow) {
  auto press = [&](std::initializer_list<PadControl> buttons) {
    for (PadControl button : buttons) {
      Ui.Press(button);
      Step(Animation);
    }
  };
  press({PadControl::Select});
  Open(WindowOf<Window_QuickMenu>);
  EXPECT_EQ(Focused(), "equipment");
  press({PadControl::DpadRight, PadControl::DpadDown, PadControl::ButtonSouth});
  EXPECT_EQ(Topmost(), "Window-ExitToMenuConfirmation");
  press({PadControl::DpadLeft, PadControl::DpadUp, PadControl::DpadRight});
  EXPECT_EQ(Focused(), "cancel");
  press({PadControl::ButtonSouth});
  EXPECT_EQ(Focused(), "exit");

  press({PadControl::Select});
  EXPECT_EQ(Topmost(), "");
  EXPECT_FALSE(UiEvents::Current()->Navigates);

  Open(WindowOf<Window_QuickMenu>);
  press({PadControl::DpadRight, PadControl::DpadDown, PadControl::ButtonSouth});
  Ui.Press(PadControl::ButtonSouth);
  EXPECT_TRUE(IsLeaving());
}
