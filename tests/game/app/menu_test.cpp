// The main menu: how heroes are deleted, whatever the player presses meanwhile, and how play begins.
#include "game/app/menu/menu.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/app/menu/ui_character_info.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/slot_deletion.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "tests/game/support/whole_game_test.hpp"
#include "tests/support/failing_disk.hpp"
#include "tests/support/scripted_clients.hpp"

using HeroDeletion = GameTest;

namespace {
struct SlowCloud : SavedGamesClient {
  // Zero while the game boots, so that the start isn't slowed; tests raise it once the menu is
  // open.
  double Seconds = 0;
  bool HasServer() const override { return true; }
  Task<SavedGameAnswer> Open(std::string name) override {
    // Runs on the unscaled clock, so the cloud answers just as late while the game is paused.
    co_await Wait::Seconds(Seconds, this, Clock::Unscaled);
    co_return {.Game = {.Name = name}};
  }
};

struct OverASlowCloud : WholeGameTest {
  void PrepareHost(PlatformHost& host) override {
    auto signIn = std::make_unique<ScriptedSignIn>();
    signIn->SignedIn = true;
    host.SignIn = std::move(signIn);
    host.Network.Pretend(Reachability::LocalNetwork);
    host.SavedGames = std::make_unique<SlowCloud>();
  }
};
}  // namespace

TEST_F(HeroDeletion, AfterAFailureTheHeroIsWholeAndLaterPlayIsSaved) {
  StartServices();
  HeroSave().Progress.Player.Stats.FreePoints = 7;
  // Puts the 7 on disk, so that there is a saved hero whom the failed deletion could damage.
  Finish(Facade::StorageFacade->CharacterStorage[0].LocalAutoSaver->ForceSave());
  {
    // The disk fails only within this block; the saving after it works again.
    const FailingDisk disk(0, FailingDisk::Fails);
    EXPECT_ANY_THROW(Finish(DeleteCharacter(Facade::StorageFacade, &HeroSave())));
  }
  // The six seconds leave the automatic save time to write 8. If the failed deletion left that
  // saver switched off, the restarted game would read 7.
  HeroSave().Progress.Player.Stats.FreePoints += 1;
  Step(6);

  EndGame();
  StartGame();
  StartServices();
  EXPECT_EQ(HeroSave().Progress.Player.Stats.FreePoints.Value(), 8);
}

namespace {
// Deletes heroes in either view of the menu: the main one, and the choice among all heroes.
struct Deletions : OverASlowCloud {
  enum class By { Mouse, Finger, Gamepad };
  // Go is the button that leads on from the view, Card the hero's panel with the buttons for
  // managing and deleting, and Others are further buttons that a player might hit meanwhile.
  struct View {
    std::string Go, Card;
    std::vector<std::string> Others;
  };
  static inline const View Main{"playHolder/play", "currentCharacterInfo", {"changeCharacter", "settings", "exit"}},
      Choice{"applySelect", "characterInfoHolder/HeroCard", {"HeroCard[1]", "HeroCard[2]/manage", "HeroCard[3]"}};

  // `Ui` clicks with the mouse and also presses keys and gamepad buttons; `Finger` only repeats
  // the clicks as touches.
  UiDriver Ui, Finger{UiDriver::By::Touch};

  SlowCloud& Cloud() { return static_cast<SlowCloud&>(*Facade::Host->SavedGames); }
  static ObservableProperty<int>& PointsOf(size_t slot) {
    return Facade::Storage->CharacterStorage[slot]->Progress.Player.Stats.FreePoints;
  }
  // Has is asked first, so that Find is reached only for a button that is there.
  bool IsUsable(const View& view) { return Ui.Has(view.Go) && Ui.Find(view.Go).Find<UiButton>()->Interactable(); }

  // Deletes the view's hero, up to the click on "Yes". Returns where the buttons lie, including those of the question.
  std::vector<Vec2> Delete(const View& view) {
    // Gives the slots 7, 8, 9 and 10 points, so that afterwards a zero in the first and unchanged
    // numbers in the others prove that the right hero was deleted.
    for (size_t slot = 0; slot < 4; ++slot) PointsOf(slot) = int(7 + slot);
    std::vector<Vec2> places;
    auto press = [&](const std::string& button, double pause) {
      // The place is noted before the click, since the button may be gone after it. PressAll needs
      // bare screen points, because it also clicks where a button has vanished.
      places.push_back(Ui.PlaceOf(button));
      Ui.Click(places.back());
      Step(pause);
    };
    // These are read before the question opens, while the view is still in its usual state.
    for (auto& other : view.Others) places.push_back(Ui.PlaceOf(other));
    places.push_back(Ui.PlaceOf(view.Go));
    press(view.Card + "/manage", 0.5);
    press(view.Card + "/delete", 0.5);
    // "Yes" is locked at first, and a click before it is unlocked would be lost.
    StepUntil([&] { return Ui.Find("DeleteHero/yes").Find<UiButton>()->Interactable(); });
    places.push_back(Ui.PlaceOf("DeleteHero/cancel"));
    places.push_back(Ui.PlaceOf("DeleteHero/yes"));
    // No step follows the click, so the caller decides how much time passes before the next press.
    Ui.Click(places.back());
    return places;
  }

  // Presses the buttons or keys that might do something in the menu, as long as `goesOn` returns true.
  void PressAll(By means, std::span<const Vec2> places, FunctionRef<bool()> goesOn) {
    using enum PadControl;
    // Each direction is followed by the four other buttons, so they are tried on whatever the
    // focus has moved to. `goesOn` is asked before every single press, which lets a series end in
    // the middle.
    if (means == By::Gamepad)
      for (auto way : {DpadUp, DpadDown, DpadLeft, DpadRight})
        for (auto button : {way, ButtonSouth, ButtonEast, Select, Start})
          if (goesOn()) Ui.Press(button);
    if (means == By::Mouse)
      for (Key key : {Key::Escape, Key::Enter, Key::Tab})
        if (goesOn()) Ui.Press(key);
    if (means != By::Gamepad)
      for (Vec2 place : places)
        if (goesOn()) (means == By::Mouse ? Ui : Finger).Click(place);
  }
};
}  // namespace

// No press has an effect from the click on "Yes" until the new hero is shown.
TEST_F(Deletions, LeaveNothingElseToPress) {
  BootToMenu();
  Cloud().Seconds = 3;
  for (const View* view : {&Main, &Choice}) {
    if (view == &Choice) {
      Ui.Click("changeCharacter");
      ASSERT_TRUE(StepUntil([&] { return IsUsable(*view); }, 1)) << "who is there can be chosen at once";
    }
    // The main view goes on at once; the choice waits until its fourth card is there, since Delete
    // looks up that card's place.
    ASSERT_TRUE(StepUntil([&] { return view == &Main || Ui.Has("HeroCard[3]"); }, 20));
    Step(0.1);
    Delete(*view);
    const double yes = Time::Now(Clock::Unscaled);
    ASSERT_TRUE(StepUntil([&] { return IsUsable(*view); }, 3)) << "nobody waits for the cloud";
    // The first deletion is left undisturbed to measure how long one takes; the measure limits the
    // presses in the loops below.
    const double lasts = Time::Now(Clock::Unscaled) - yes;

    // At 0 the presses follow the click on "Yes" without a step between them. The later moments
    // fall into different stages of the deletion.
    for (double moment : {0., 0.1, 0.25, 0.5, 1., 1.25})
      for (By means : {By::Mouse, By::Finger, By::Gamepad}) {
        SCOPED_TRACE(fmt::format("{}: {} s after yes, by {}", view->Go, moment, EnumName(means)));
        const auto places = Delete(*view);
        // Counted from the click on "Yes", so it has to be taken before the step below. The
        // presses stop 0.1 seconds before the new hero is due: if a deletion lasts 1.4 seconds,
        // none comes later than 1.3, because from then on buttons may work again.
        const double end = Time::Now(Clock::Unscaled) + lasts - 0.1;
        if (moment > 0) Step(moment);
        PressAll(means, places, [&] { return Time::Now(Clock::Unscaled) < end; });
        ASSERT_TRUE(StepUntil([&] { return IsUsable(*view); }, 3));
        // A press that got through would leave a window open, or keep the hero from being ready.
        EXPECT_TRUE(Menu::IsHeroReady() && WindowManager::ActiveWindows.IsEmpty());
        for (size_t slot = 0; slot < 4; ++slot) EXPECT_EQ(PointsOf(slot).Value(), slot ? 7 + slot : 0);
      }
  }
}

TEST_F(Deletions, AreOverLongBeforeTheCloudAnswers) {
  BootToMenu();
  Cloud().Seconds = 25;
  Delete(Main);
  Finish(Menu::PressPlay());
  // Marks the new hero; an answer that comes late for the old one must not overwrite this 3.
  PointsOf(0) = 3;
  AwaitWorld();
  // More than three times the cloud's delay of 25 seconds, so that answers and timeouts all fall
  // into this time.
  Step(80);
  EXPECT_EQ(PointsOf(0).Value(), 3);
  // The deletion has to leave the saving to the cloud switched on, even though the cloud was too
  // slow for it.
  EXPECT_TRUE(Facade::StorageFacade->CharacterStorage[0].CloudAutoSaver->IsEnabled());
  TakeErrors();  // the cloud didn't answer in time
}

TEST_F(WholeGameTest, TheHeroWhoWasAskedAboutIsDeletedThoughHisCardShowsAnotherByThen) {
  BootToMenu();
  // The references stay valid through the deletion, since the record is reset in place: `doomed`
  // reads 0 afterwards.
  CharacterStorage &doomed = HeroSave(), &other = *Facade::Storage->CharacterStorage[1];
  doomed.Progress.Player.Stats.FreePoints = 7;
  other.Progress.Player.Stats.FreePoints = 8;
  UiDriver ui;
  for (auto button : {"currentCharacterInfo/manage", "currentCharacterInfo/delete", "DeleteHero/yes"}) {
    Step(4);  // the last button is locked at first
    ui.Click(button);
  }
  // Follows the click on "Yes" without a step, so the card already shows the other hero while the
  // deletion is under way. The deletion must keep to the hero it was asked about and not look at
  // the card again.
  ui.Find("currentCharacterInfo").Find<UICharacterInfo>()->Initialize(other);
  Step(3);
  EXPECT_EQ(doomed.Progress.Player.Stats.FreePoints.Value(), 0);
  EXPECT_EQ(other.Progress.Player.Stats.FreePoints.Value(), 8);
}

TEST_F(WholeGameTest, WhatBecameOfQuestsInTheMenuIsToldInTheWorld) {
  BootToMenu();
  Quest& quest = HeroSave().Progress.Quests.WhatRemains;
  Facade::QuestsManager->UpdateQuest(quest, Quest::States::Active);
  // Long enough for a popup to appear if the menu showed any; the quest's news has to be kept
  // until the world is there.
  Step(5);
  EXPECT_FALSE(Facade::Popup->IsShowing(quest));
  Finish(Menu::PressPlay());
  AwaitWorld();
  EXPECT_TRUE(StepUntil([&] { return Facade::Popup->IsShowing(quest); }));
}

TEST_F(OverASlowCloud, TheChoiceAmongTheHeroesIsLeftAtOnceAndPlayedOn) {
  BootToMenu();
  // Raised only after the start, so that the requests made by the choice of heroes are still open
  // when it is left a second later.
  static_cast<SlowCloud&>(*Facade::Host->SavedGames).Seconds = 100;
  UiDriver().Click("changeCharacter");
  Step(1);
  Menu::GoBack();
  Finish(Menu::PressPlay());
  AwaitWorld();
  Step(120);  // the cloud answers at last, when the menu's heroes no longer exist
}

namespace {
// Stands in for the provider of asset files as long as it lives, and refuses one of them. Its
// constructor and destructor set and reset the global provider, so two of these must not overlap.
struct WithoutOneFile : AssetProvider {
  explicit WithoutOneFile(std::string_view file) : _file(file) { Assets::SetProvider(this); }
  ~WithoutOneFile() override { Assets::SetProvider(nullptr); }
  Task<std::string> Bring(std::string file) override {
    // Thrown inside a coroutine, so the error reaches whoever awaits the task, as a failed
    // download would.
    if (file == _file) throw std::runtime_error("damaged");
    co_return Assets::PathOf(file);
  }
  std::exception_ptr CannotWait(const AssetInfo&) override { return nullptr; }

 private:
  // Only a view: the text must outlive this object, which holds for the literals used below.
  const std::string_view _file;
};
}  // namespace

TEST_F(WholeGameTest, WhoseWorldCantBeLoadedIsBackInTheMenuAndToldSo) {
  BootToMenu();
  auto isTold = [] { return bool(WindowManager::FindOpen(WindowHandlers::PlayFailed)); };
  // Each file breaks the way into the world at another point, and after each the menu must be
  // usable for the next try.
  for (auto file : {"scenes/boot.json", "scenes/start.json", "world/triggers.json", "world/beach.json"}) {
    SCOPED_TRACE(file);
    {
      const WithoutOneFile damaged(file);
      // Finishes without an error although the world can't be loaded; the player learns of it
      // through the window.
      Finish(Menu::PressPlay());
      ASSERT_TRUE(StepUntil(isTold, 30));
      EXPECT_TRUE(Menu::IsOpen());
      EXPECT_FALSE(TakeErrors().empty());
    }
    AwaitMenu();
    // The next round would otherwise take this window for its own.
    WindowManager::CloseAllWindows();
    EXPECT_TRUE(StepUntil([&] { return !isTold(); }, 1));
  }
  // With all files back, the four failures must not have left anything that hinders play.
  Finish(Menu::PressPlay());
  AwaitWorld();
}
