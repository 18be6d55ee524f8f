// From the logo into the world and out again.
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "game/app/gameplay/game_exit.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/app/menu/menu.hpp"
#include "game/combat/health/health.hpp"
#include "game/content/content_packs.hpp"
#include "game/dungeons/launcher/dungeon_return.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/world/props/default_player_spawn_point.hpp"
#include "game/world/travel/revive_fountain.hpp"
#include "tests/game/support/whole_game_test.hpp"

class Window_Donate;

namespace {
enum class Hand { Mouse, Touch, Gamepad };

// Walks the same road with each means of input. Tests name a button by its path, and Use reaches
// it by click, touch or D-pad.
class RoadBy : public WholeGameTest, public testing::WithParamInterface<Hand> {
 protected:
  void TearDown() override {
    // The driver has to go while the game that it drives still exists.
    _ui.reset();
    EndGame();
  }
  UiDriver& Ui() {
    // Made at the first use, when the game is already running. The gamepad also gets the mouse
    // driver, since pad buttons can be pressed through either.
    return _ui ? *_ui : _ui.emplace(GetParam() == Hand::Touch ? UiDriver::By::Touch : UiDriver::By::Mouse);
  }

  void Use(std::string_view path) {
    // A failed ASSERT leaves only this function; the test itself goes on.
    ASSERT_TRUE(StepUntil([&] { return Ui().Has(path); })) << path;
    Step(1);  // until windows that slide in have stopped
    if (GetParam() != Hand::Gamepad) {
      Ui().Click(path);
      return;
    }
    SteerTo(Ui().Find(path));
    Ui().Press(PadControl::ButtonSouth);
  }

  void OpenQuickMenu() {
    if (GetParam() == Hand::Gamepad) {
      Ui().Press(PadControl::Start);
      return;
    }
    Use("Hud/openMenu");
  }

 private:
  void SteerTo(SceneObject& goal) {  // with the D-pad, in the direction of the goal on the screen
    std::string trail;
    // The focus is checked before each press, so the goal has to be reached with at most 11 of
    // them. The limit ends the search when the focus runs in circles.
    for (int presses = 0; presses < 12; ++presses) {
      SceneObject* focus = UiEvents::Current()->Selected();
      if (focus == &goal) return;
      trail += (focus ? focus->Path() : "nothing") + "\n";
      const Vec3 way = focus ? goal.Tf().Position() - focus->Tf().Position() : -Vec3::Up;
      // A difference in height of more than 40 counts as another row and is closed first. With the
      // goal 100 to the right and 60 below, the first press is down; once the height differs by
      // 10, the next is right.
      if (std::abs(way.Y) > 40)
        Ui().Press(way.Y > 0 ? PadControl::DpadUp : PadControl::DpadDown);
      else
        Ui().Press(way.X > 0 ? PadControl::DpadRight : PadControl::DpadLeft);
    }
    FAIL() << "the focus doesn't get to " << goal.Path() << ", but to\n" << trail;
  }
  std::optional<UiDriver> _ui;
};

struct Road : WholeGameTest {
  static float HeroDistanceTo(const Component& what) {
    return Length(Flat(Facade::Player->Tf().Position() - what.Tf().Position()));
  }
  static void Respawn(bool afterDeath) {
    Finish(Gameplay::RespawnPlayerAsync("test", afterDeath));
    AwaitWorld();
  }
};

// A preparation step for scenes that holds up this one scene and lets others pass at once. The
// unscaled clock keeps the delay the same while the game is paused.
Task<> DelayEmptyScene(Scene& scene) {
  if (scene.Name() == "EmptyScene") co_await Wait::Seconds(3, {}, Clock::Unscaled);
}

const Guid DefaultFountain = *Guid::Parse("5b1f0a52-7c3e-4d11-9a60-0f6a11000001");
}  // namespace

TEST_P(RoadBy, LeadsIntoTheWorldToTheMenuAndBackWithAnotherHero) {
  BootToMenu();
  Use("playHolder/play");
  AwaitWorld();
  EXPECT_TRUE(HeroSave().Progress.Quests.MainQuest.IsActive());

  OpenQuickMenu();
  Use("QuickMenu/exit");
  Use("ExitToMenuConfirmation/yes");
  AwaitMenu();
  // The quick menu was open on the way out, and a pause must not be carried into the menu.
  EXPECT_EQ(Time::Scale(), 1);

  Use("changeCharacter");
  ASSERT_TRUE(StepUntil([&] { return Ui().Has("applySelect"); }));
  Use("characterInfoHolder/HeroCard[2]");
  Use("applySelect");
  AwaitMenu();
  Use("playHolder/play");
  AwaitWorld();

  EXPECT_EQ(SharedSave().SelectedCharacterIndex, 2);
  // Spawns are counted per hero, so the third hero has one although the session has two. The way
  // through the menu doesn't count as a new session either.
  EXPECT_EQ(HeroSave().Progress.Player.TotalSpawnCount, 1);
  EXPECT_EQ(SharedSave().PlayerCache.FirstGameOpenCache.Sessions, 1);
  EXPECT_EQ(Gameplay::SpawnsThisSession, 2);
  EXPECT_FALSE(UiEvents::Current()->Navigates);
}

INSTANTIATE_TEST_SUITE_P(, RoadBy, testing::Values(Hand::Mouse, Hand::Touch, Hand::Gamepad),
                         [](auto& info) { return std::string(EnumName(info.param)); });

TEST_F(Road, ANewHeroBeginsAtTheSpawnPointAndComesBackToAFountain) {
  BootToWorld();
  EXPECT_LT(HeroDistanceTo(*Facade::DefaultPlayerSpawnPoint), 1);
  EXPECT_FALSE(Facade::Gameplay->IsRespawn());
  EXPECT_FALSE(HeroSave().Progress.ActiveFountain.Fountain.HasValue());
  Finish(Gameplay::StartLoadsDone());

  // Stands for something killed in the world; the respawn must forget it, as checked below.
  HeroSave().Progress.RuntimeObjectStates["killed"].State = true;
  Facade::Player->Health()->Kill();
  // Death itself already chooses the fountain, before any respawn is asked for.
  EXPECT_EQ(HeroSave().Progress.ActiveFountain.Fountain, DefaultFountain);

  // `first` is started before `second`. Both must end in a single respawn: finishing the second
  // finds the first done, the session counts 2 spawns and not 3, and the first call's "after
  // death" holds.
  const Task<> first = Gameplay::RespawnPlayerAsync("defeat-window", true),
               second = Gameplay::RespawnPlayerAsync("late");
  Finish(second);
  EXPECT_TRUE(first.Done());
  AwaitWorld();
  EXPECT_EQ(Gameplay::SpawnsThisSession, 2);
  EXPECT_TRUE(Facade::Gameplay->IsRespawn() && Gameplay::RespawnedAfterDeath);
  EXPECT_FALSE(HeroSave().Progress.RuntimeObjectStates.TryGetItem("killed"));
  EXPECT_LT(HeroDistanceTo(*ReviveFountain::ActiveInstance), 4);
  Finish(Gameplay::StartLoadsDone());
  EXPECT_EQ(WindowManager::CreateWindow(WindowOf<Window_Donate>), WindowManager::CreateWindow(WindowOf<Window_Donate>))
      << "one for each visit, made ahead";

  Step(12);  // by now only streaming triggers hold the scenes around the hero
  EXPECT_TRUE(Scenes::Find("Cape-Hillside"));
}

TEST_F(Road, AFountainThatIsGoneMeansTheDefaultOneAndOnlyThePotionAtHandIsFilled) {
  BootToMenu();
  // A new Guid matches no fountain in the world. The saved position is far off as well, so a hero
  // sent there would fail the distance check.
  HeroSave().Progress.ActiveFountain.Fountain = Guid::New();
  HeroSave().Progress.ActiveFountain.Position = Vec3{900, 0, 900};
  Inventory& inventory = HeroSave().Inventory;
  const Guid potion = Load<ItemData>("Item-HealPotion")->Guid();
  auto& atHand = inventory.Equipment.Add(MakeItem<InventoryItemEquipment>(potion));
  auto& spare = inventory.Equipment.Add(MakeItem<InventoryItemEquipment>(potion));
  inventory.Slots.Potion().SetEquippedItem(&atHand);
  // Both potions start at 0.4, so that filling and emptying can be told apart from leaving them
  // alone: the one in the slot ends at 1, the spare at 0.
  atHand.Capacity = spare.Capacity = 0.4f;

  Finish(Menu::PressPlay());
  AwaitWorld();
  EXPECT_EQ(HeroSave().Progress.ActiveFountain.Fountain, DefaultFountain);
  EXPECT_LT(HeroDistanceTo(*ReviveFountain::ActiveInstance), 4);
  EXPECT_EQ(atHand.Capacity, 1);
  EXPECT_EQ(spare.Capacity, 0);
}

TEST_F(Road, AHeroComesOutOfADungeonWhereHeWentIn) {
  BootToWorld();
  Progress& progress = HeroSave().Progress;
  // Set before the respawn, which reads the place, uses it once and marks it invalid.
  DungeonReturn::Set({.X = -20, .Y = 4.8f, .Z = -3, .YawDegrees = 90});
  Respawn(false);
  // The hero is put down on the ground at height 4. Had he stayed at the saved 4.8, the distance
  // of 0.8 would be over the limit.
  EXPECT_LT(Distance(Facade::Player->Tf().Position(), {-20, 4, -3}), 0.6f);
  // A yaw of 90 degrees turns forward from z to x.
  EXPECT_GT(Facade::Player->Tf().Forward().X, 0.95f);
  EXPECT_FALSE(progress.DungeonReturn.IsValid);
}

TEST_F(Road, TheMenuShowsTheHeroArmedAndLeavesHisSavedHandsAlone) {
  BootToMenu();
  auto& slots = HeroSave().Inventory.Slots;
  slots.RightArm2().SetEquippedItem(
      &HeroSave().Inventory.Equipment.Add(MakeItem<InventoryItemEquipment>(Load<ItemData>("Item-Xiphos")->Guid())));
  slots.RightArm().SetEquippedItem(nullptr);  // the sword is only in the second set
  slots.RightArm().IsActive = false;
  slots.RightArm2().IsActive = true;
  // Ends the game so that the next start has to read the choice of the second set from the save.
  EndGame();

  Boot();
  auto isSecondSetChosen = [] {
    auto& saved = HeroSave().Inventory.Slots;
    return saved.RightArm2().IsActive && !saved.RightArm().IsActive;
  };
  ASSERT_TRUE(StepUntil(&Menu::IsHeroReady, 30));
  PlayerEquipment& shown = Facade::Player->Equipment();
  // The hero is first shown with the other set and changes to the armed one later. That change is
  // for show only, so the saved flags must hold before, during and after it.
  EXPECT_FALSE(shown.RightArm2().IsActive());
  EXPECT_TRUE(StepUntil([&] {
    EXPECT_TRUE(isSecondSetChosen());  // in every frame, since the program may be killed at any time
    return shown.RightArm2().IsActive();
  }));
  Finish(Menu::PressPlay());
  AwaitWorld();
  EXPECT_TRUE(isSecondSetChosen());
  // The game was started twice on this save, which makes two sessions.
  EXPECT_EQ(SharedSave().PlayerCache.FirstGameOpenCache.Sessions, 2);
}

TEST_F(Road, ASaveThatNamesNoHeroMeansTheFirst) {
  BootToMenu();
  // No hero has this index, so after the restart the spawn must be counted for slot 0.
  SharedSave().SelectedCharacterIndex = 287;
  EndGame();

  BootToWorld();
  EXPECT_EQ(Facade::Storage->CharacterStorage[0]->Progress.Player.TotalSpawnCount, 1);
}

TEST_F(Road, PlayCanBeAskedForWhileTheGameStarts) {
  Boot();
  // Asked right after the start, before the menu is there; the task has to wait for it rather than
  // fail.
  const Task<std::string> press = Menu::PressPlay();
  AwaitWorld();
  EXPECT_EQ(press.Result(), "pressed Play");
}

TEST_F(Road, NoSceneIsSeenBeforeTheLoadingScreenHasCoveredIt) {
  BootToWorld();
  UiDriver ui;
  EXPECT_FALSE(ui.Has("Curtain"));
  Finish(Gameplay::RespawnPlayerAsync("test"));
  // The respawn's task is done before the loading screen comes up, so its start is awaited
  // separately.
  ASSERT_TRUE(StepUntil([] { return Facade::LoadingScreen->IsInProcess(); }));
  EXPECT_TRUE(ui.Has("Curtain"));
  AwaitWorld();
  EXPECT_FALSE(ui.Has("Curtain"));

  // Detached, because the task waits for the answer to the question, which is clicked below.
  GameExit::ExitToMenuOrLeaveDungeonAsync(DungeonLeaveWay::Settings).Detach();
  Step(1);
  ui.Click("ExitToMenuConfirmation/yes");
  ASSERT_TRUE(StepUntil([] { return bool(Scenes::Find("Menu")); }));
  // Checked in the first step in which the menu's scene exists: by then the screen must already be
  // fully covered.
  EXPECT_TRUE(Facade::LoadingScreen->IsFullFaded());
}

TEST_F(Road, AnAreaThatIsStillLoadingDoesNotArriveInTheMenu) {
  BootToWorld();
  Scenes::Preparations.push_back(&DelayEmptyScene);
  // Takes the hook out again even if an ASSERT ends the test early. It removes the last entry, so
  // nothing else may be added meanwhile.
  const Finally restore{[] { Scenes::Preparations.pop_back(); }};
  // Still loading when the menu is asked for, thanks to the delay of three seconds.
  WorldStreamer::Acquire(AssetReferenceScene("EmptyScene")).Detach();
  GameExit::ExitToMenuOrLeaveDungeonAsync(DungeonLeaveWay::Settings).Detach();
  Step(1);
  UiDriver().Click("ExitToMenuConfirmation/yes");
  AwaitMenu();
  // Together with the way to the menu this outlasts the delay, so a scene that was still to come
  // would have arrived.
  Step(3);
  EXPECT_FALSE(Scenes::Find("EmptyScene"));
}

TEST_F(Road, ADeclinedDownloadLeavesThePlayerInTheMenu) {
  struct Declined : DummyContentPacks {
    // Refuses only after a second, which leaves time for a click while the answer is open.
    Task<bool> PrepareStartAsync(Guid) override {
      co_await Wait::Seconds(1, {}, Clock::Unscaled);
      co_return false;
    }
  } packs;
  BootToMenu();
  // `packs` lives in this function, so the facade's own object is kept and put back before play
  // begins for real.
  const Ref<IContentPacks> own = std::exchange(Facade::ContentPacks, &packs);
  Finish(Menu::PressPlay());
  UiDriver().Click("changeCharacter");  // does nothing, since the download is for the chosen hero
  // Outlasts the refusal, so the checks see the menu after it and not while the answer is still
  // open.
  Step(3);
  EXPECT_TRUE(Menu::IsOpen());
  EXPECT_TRUE(UiDriver().Has("playHolder/play"));

  Facade::ContentPacks = own;
  Finish(Menu::PressPlay());
  AwaitWorld();
  // In the world there is no menu to press Play in, so the call fails instead of waiting for one.
  EXPECT_THROW(Menu::PressPlay().Result(), std::logic_error);
}
