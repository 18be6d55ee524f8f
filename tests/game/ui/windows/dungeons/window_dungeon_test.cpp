// The window at a dungeon's door, when floors are unusual, services are missing or data comes late.
#include "game/ui/windows/dungeons/overview/window_dungeon.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_calendar.hpp"
#include "game/dungeons/meta/dungeon_meta_service.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/dungeons/bounty/window_dungeon_bounty.hpp"
#include "game/ui/windows/dungeons/overview/ui_dungeon_level_presenter.hpp"
#include "tests/game/dungeons/dungeon_clock.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
struct DungeonWindow : KitTest {
  DungeonClock Clock;
  Ptr<DungeonSettings> Tomb;

  // The dungeon is built here so that each test can choose its floors. It gets its Guid from a
  // fixed text, and the clock is in use before the past week is ended.
  void SetUp() override {
    KitTest::SetUp();
    Clock.Use();
    Clock.Synced = true;
    Tomb = Assets::Create<DungeonSettings>("Dungeon-Tomb");
    Tomb->Guid = Guid::FromText("Dungeon-Tomb");
    const auto meta = DungeonServices::Meta.As<DungeonMetaService>();
    for (const auto& dungeon : {Tomb, Facade::Dungeons.front()}) meta->EndPastWeek(dungeon);  // stores this week
  }
  // Links the stages to the floor and the floor to the dungeon, but doesn't add it to
  // Tomb->Levels. The test does that, and so decides on order and gaps.
  Ptr<DungeonLevelSettings> Floor(int number, int stages) {
    const auto floor = Assets::Create<DungeonLevelSettings>(fmt::format("Tomb-{}", number));
    floor->Dungeon = Tomb;
    floor->Level = number;
    for (int i = 1; i <= stages; ++i) {
      const auto stage = Assets::Create<DungeonLevelStageSettings>(fmt::format("Tomb-{}-{}", number, i));
      stage->Level = floor;
      stage->Stage = i;
      floor->Stages.push_back(stage);
    }
    return floor;
  }
  // Initialize has to come before Open, so that the window has its dungeon when it appears.
  static Ref<Window_Dungeon> OpenAtDoor(Ref<DungeonSettings> dungeon) {
    const auto window = Finish(WindowManager::CreateWindowAsync(WindowOf<Window_Dungeon>));
    window->Initialize(dungeon);
    window->Open();
    Step(1);
    return window;
  }
  void Pass(int floor, int stage) { DungeonServices::Meta->For(Tomb)->MarkCompleted({floor, stage}); }
};

TEST_F(DungeonWindow, AFloorOpensBehindTheLastStageOfTheOneBefore) {
  // Floor 3 is absent and floor 4 has no stages. For both, the last stage is taken to be 3, while
  // the others give their real counts of 2 and 3.
  Tomb->Levels = {Floor(1, 2), Floor(2, 3), Floor(4, 0)};
  struct Case {
    int Floor, Last;
  };
  for (const auto& [floor, last] : {Case{1, 2}, Case{2, 3}, Case{3, 3}, Case{4, 3}})
    EXPECT_EQ(UIDungeonLevelPresenter::LastStageOf(Tomb, floor), last) << floor;

  const auto isOpen = [&](int floor, int stage) {
    return UIDungeonLevelPresenter::IsStageUnlocked(Tomb, floor, stage);
  };
  EXPECT_TRUE(isOpen(1, 1));
  // The first four keys name no existing stage, as floor 1 ends at stage 2. The last two exist,
  // but the stage before each hasn't been passed.
  for (const StageKey none : {StageKey{0, 1}, {1, 0}, {1, 4}, {9, 1}, {1, 2}, {2, 1}})
    EXPECT_FALSE(isOpen(none.Floor, none.Stage)) << none.ToString();
  // Only the last stage of floor 1 is marked, and that alone opens floor 2.
  Pass(1, 2);
  EXPECT_TRUE(isOpen(2, 1));
  // Without the service no progress is known, so only the very first stage stays open.
  DungeonServices::Meta = nullptr;
  EXPECT_TRUE(isOpen(1, 1));
  EXPECT_FALSE(isOpen(2, 1));
}

TEST_F(DungeonWindow, ShowsTheFloorsInOrderAndMarksTheDeepestOpenOne) {
  // Unsorted and with a null entry: the cards have to be sorted and the null left out. Floor 1 is
  // passed, so the card with index 1, floor 2, is the deepest open one.
  Tomb->Levels = {Floor(3, 3), Floor(1, 3), nullptr, Floor(2, 3)};
  Pass(1, 3);
  const auto window = OpenAtDoor(Tomb);
  for (const int card : {0, 1, 2}) {
    const std::string path = fmt::format("floors/floor[{}]", card);
    EXPECT_EQ(Ui.Read(path + "/number"), std::to_string(card + 1));
    EXPECT_EQ(Ui.Has(path + "/selection/Object"), card == 1) << card;
  }
  // Removes floor 2, the last in the list. The open window is filled again and must drop its third
  // card, and the second now shows floor 3.
  Tomb->Levels.pop_back();
  window->Initialize(Tomb);
  EXPECT_EQ(Ui.Read("floors/floor[1]/number"), "3");
  EXPECT_FALSE(Ui.Has("floors/floor[2]"));
}

TEST_F(DungeonWindow, AChestIsReadyByATrustedClockAlone) {
  const auto crypt = Load<DungeonSettings>("Dungeon-Crypt");
  // All stars of one stage make 3 of the 9 on the floor, enough for a first chest there but none
  // on the next floor.
  DungeonServices::Meta->For(crypt)->Store().SetStars({1, 1}, StarMask::All);
  OpenAtDoor(crypt);
  EXPECT_EQ(Ui.Read("floors/floor/counter"), "3/9");
  EXPECT_TRUE(Ui.Has("floors/floor/chestToCollect"));
  EXPECT_FALSE(Ui.Has("floors/floor[1]/chestToCollect"));
  const auto bounty = Finish(WindowManager::OpenWindowAsync(WindowOf<Window_DungeonBounty>));
  bounty->Initialize(crypt, 1);
  Step(1);
  EXPECT_TRUE(Ui.Find("DungeonBounty/claim").Find<UiButton>()->Interactable());
  // Setting the field tells nobody, so the calendar's event is raised by hand to make the open
  // windows look again. The chest and the claim button go, but the stars stay counted.
  Clock.Synced = false;
  DungeonServices::Calendar->Changed.Raise();
  Step(0.1);
  EXPECT_FALSE(Ui.Find("DungeonBounty/claim").Find<UiButton>()->Interactable());
  bounty->Close();
  Step(1);
  EXPECT_FALSE(Ui.Has("floors/floor/chestToCollect"));
  EXPECT_EQ(Ui.Read("floors/floor/counter"), "3/9");
}

TEST_F(DungeonWindow, CanBeLeftWhileABountyIsOnItsWay) {
  Tomb->Levels = {Floor(1, 3)};
  const auto window = OpenAtDoor(Tomb);
  const auto card = window->Object().FindBelow<UIDungeonLevelPresenter>();
  const auto late = WindowManager::PrewarmSingletonWindowAsync(WindowOf<Window_DungeonBounty>);  // isn't ready yet
  // The click now has to wait for the bounty window that is still being made. The door window
  // closes in the meantime, and the bounty mustn't open afterwards on its own.
  card->ChestClicked.Raise(*card);
  window->Close();
  Step(2);
  EXPECT_EQ(Topmost(), "");
}

TEST_F(DungeonWindow, CanBeUsedAgainWhenTheWayInFails) {
  Tomb->Levels = {Floor(1, 3)};
  Clock.Synced = false;  // so that no notice covers the window
  OpenAtDoor(Tomb);
  Ui.Click("floors/floor");
  Step(1);
  // Makes entering fail after the stage has been chosen. The error is reported, and the button has
  // to be usable again instead of staying blocked.
  Facade::DungeonMode = nullptr;
  Ui.Click("enter");
  EXPECT_FALSE(TakeErrors().empty());
  EXPECT_TRUE(Ui.Find("enter").Find<UiButton>()->Interactable());
}
}  // namespace
