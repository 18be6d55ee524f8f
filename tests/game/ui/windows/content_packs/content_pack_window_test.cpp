// What the player is asked when a part of the game isn't there, and which answer the game gets.
#include "game/ui/windows/content_packs/window_content_pack.hpp"

#include "game/content/packs/auto/content_pack_auto.hpp"
#include "game/ui/windows/content_packs/content_pack_window_prompt.hpp"
#include "game/ui/windows/content_packs/ui_content_pack_menu_notice.hpp"
#include "tests/game/ui/kit/kit_test.hpp"
#include "tests/support/scripted_clients.hpp"

namespace {
using enum ContentPackState;
using Place = ContentPackPlace;

// "crypt" and "city" are on the server.
struct TwoPacks : DummyContentPacks {
  Table<std::string, ContentPackStatus> Packs;
  // No Wi-Fi but a metered network: OfferPlay first meets this state unless a test changes it.
  ContentPackAutoStatus AutoStatus{.State = ContentPackAutoState::NoWifi, .Network = ContentPackNetworkKind::Metered};
  std::vector<std::string> Asked;  // the calls of the window

  // Both packs start out missing at 10 MB each, so one costs 10 MB and everything 20.
  TwoPacks() {
    for (const char* id : {"crypt", "city"}) Packs[id] = {id, Missing, 10 * Megabyte};
  }
  std::vector<std::string> PackIds() const override { return {"crypt", "city"}; }
  int64_t PackBytes(const std::string&) const override { return 10 * Megabyte; }
  // Less than a single pack needs. Nothing in this class compares the two; a test that wants a
  // lack of space sets that failure itself.
  int64_t FreeBytes() const override { return 3 * Megabyte; }
  ContentPackAutoStatus Auto() const override { return AutoStatus; }
  ContentPackStatus GetStatus(const std::string& id) const override { return *Packs.Find(id); }
  // Notes the request and ends with false at once. No download runs here, so a test moves the
  // state on by calling Set.
  Task<bool> DownloadAsync(std::vector<std::string> ids, Place) override {
    Asked.push_back("download " + fmt::format("{}", fmt::join(ids, " ")));
    co_return false;
  }
  Task<bool> DownloadAllAsync(Place) override {
    Asked.emplace_back("download all");
    co_return false;
  }
  void Cancel(std::span<const std::string> ids, Place) override {
    Asked.push_back("cancel " + fmt::format("{}", fmt::join(ids, " ")));
  }
  void CancelAll(Place) override { Asked.emplace_back("cancel all"); }

  // Fills in the id, so callers may leave it empty. The status is stored before the event is
  // raised, so a listener that asks GetStatus gets the new one.
  void Set(const std::string& id, ContentPackStatus status) {
    status.PackId = id;
    Packs[id] = status;
    StatusChanged.Raise(status);
  }
  // Changes only the state and keeps the network kind, then raises the event after the change for
  // the same reason as Set.
  void SetAuto(ContentPackAutoState state) {
    AutoStatus.State = state;
    AutoChanged.Raise();
  }
};

class ContentPackWindow : public KitTest {
 protected:
  // Puts the fake in the place of the real service after the base and the services have started,
  // so that code which goes through Facade reaches the same object the tests drive.
  void SetUp() override {
    KitTest::SetUp();
    StartServices();
    Facade::ContentPacks = &Packs;
  }
  void Click(std::string_view button) {
    Ui.Click(button);
    Step(Animation);
  }
  std::string Heading() { return Ui.Read("heading"); }
  // Returns the task while it is still pending: the step gives the window time to appear, and the
  // player's answer follows through later clicks.
  Task<bool> Offer(Place place) {
    const Task<bool> answer = Prompt.OfferAsync(Packs, "crypt", place);
    Step(Animation);
    return answer;
  }
  Task<bool> OfferPlay() {
    const Task<bool> answer = Prompt.OfferPlayAsync(Packs, {"crypt"});
    Step(Animation);
    return answer;
  }
  Task<bool> Recover(std::optional<std::string> id) {
    const Task<bool> answer = Prompt.RecoverAsync(Packs, std::move(id));
    Step(Animation);
    return answer;
  }
  // Reads the last value of the event, so the choice has to stay the last one sent with it. It
  // returns an empty string if no choice was sent.
  std::string LastChoice() {  // returns the last choice that was sent to analytics
    std::string choice;
    for (const Recorded& event : SentEvents())
      if (event.Name == "content_pack_choice") choice = PlainJson::TextOf(event.Values.back().Value);
    return choice;
  }

  TwoPacks Packs;
  ContentPackWindowPrompt Prompt;
};

TEST_F(ContentPackWindow, ADoorOffersItsPackShowsItComeAndLetsTheHeroIn) {
  const Task<bool> answer = Offer(Place::Door);
  EXPECT_EQ(Ui.Read("thisOnlySize"), "10 MB");
  EXPECT_EQ(Ui.Read("everythingSize"), "20 MB");
  Click("thisOnly");
  Packs.Set("crypt", {"", Downloading, 10 * Megabyte, 4 * Megabyte});
  EXPECT_EQ(Ui.Read("barLabel"), "4 of 10 MB");
  // After a failure the main button tries again, which is why "download crypt" is expected twice
  // at the end.
  Packs.Set("crypt", {"", Failed, 10 * Megabyte, 4 * Megabyte, ContentPackError::Server, 503});
  EXPECT_EQ(Ui.Read("code"), "Error 503");
  Click("primary");
  Packs.Set("crypt", {"", Downloading, 6 * Megabyte, 0});
  Packs.Set("crypt", {"", Ready, 10 * Megabyte, 10 * Megabyte});
  // A finished pack doesn't answer by itself at a door; the player has to press the button to go
  // in.
  EXPECT_FALSE(answer.Done());
  Click("primary");
  EXPECT_TRUE(Finish(answer));
  EXPECT_EQ(Topmost(), "");
  EXPECT_EQ(Packs.Asked, (std::vector<std::string>{"download crypt", "download crypt"}));
}

TEST_F(ContentPackWindow, HoweverItIsClosedItAnswersOnce) {
  const struct {
    std::string Button;
    // The state the pack is in when the window opens.
    ContentPackState State;
    std::string Wanted;  // the last call to the service
    std::string Choice;
  } cases[] = {{"notNow", Missing, "", "not_now"},
               {"closeButton", Missing, "", "not_now"},
               {"secondary", Downloading, "download crypt", "keep_playing"},
               {"cancel", Downloading, "cancel crypt", "cancel"},
               {"secondary", Failed, "", "close"},
               {"closeButton", Ready, "", "close"}};
  for (const auto& [button, state, wanted, choice] : cases) {
    // Writes the status without raising an event, as no window is open to hear it. Clearing the
    // calls keeps one case from passing on those of the case before.
    Packs.Packs["crypt"] = {"crypt", state, 10 * Megabyte};
    Packs.Asked.clear();
    const Task<bool> answer = Offer(Place::Barrier);
    Click(button);
    EXPECT_FALSE(Finish(answer)) << button;
    EXPECT_EQ(Topmost(), "") << button;
    // Opening on a pack that is Downloading asks for the download, and "secondary" leaves that
    // request standing while "cancel" takes it back. In the other states the service isn't called
    // at all.
    EXPECT_EQ(Packs.Asked.empty() ? "" : Packs.Asked.back(), wanted);
    EXPECT_EQ(LastChoice(), choice) << button;
  }
}

TEST_F(ContentPackWindow, PlayWaitsForTheDownloadOrBeginsAtTheFirstFountain) {
  const Task<bool> waits = OfferPlay();
  EXPECT_EQ(Heading(), "Something is missing");
  // The window stays open and changes its heading as the automatic download starts; the same task
  // goes on waiting.
  Packs.SetAuto(ContentPackAutoState::Downloading);
  EXPECT_EQ(Heading(), "Downloading");
  Packs.Packs["crypt"].State = Ready;
  Packs.StatusChanged.Raise(Packs.Packs["crypt"]);
  EXPECT_TRUE(Finish(waits));
  Step(Animation);

  Packs.Packs["crypt"] = {"crypt", Missing, 10 * Megabyte};
  // Assigning a new status also resets the network kind, and this is what turns "Something is
  // missing" into "No internet". There is then no main button, only a way to play without the
  // pack, which answers true.
  Packs.AutoStatus = {.State = ContentPackAutoState::NoWifi};
  const Task<bool> offline = OfferPlay();
  EXPECT_EQ(Heading(), "No internet");
  EXPECT_FALSE(Ui.Has("primary"));
  Click("secondary");
  EXPECT_TRUE(Finish(offline));

  // Leaving by Back is the one way here that answers false, so the game doesn't begin.
  const Task<bool> backsOut = OfferPlay();
  WindowManager::HandleBack();
  Step(Animation);
  EXPECT_FALSE(Finish(backsOut));
}

TEST_F(ContentPackWindow, APackThatComesWhileItOpensEndsOneWait) {
  Packs.AutoStatus.State = ContentPackAutoState::Downloading;
  // Calls the prompt directly, since OfferPlay would step past the opening animation in which the
  // news has to arrive.
  const Task<bool> answer = Prompt.OfferPlayAsync(Packs, {"crypt"});
  Step();
  // Either message can end the wait, and both come while the window is still opening. The count
  // below shows that the wait is reported once all the same.
  Packs.Set("crypt", {"", Ready});
  Packs.SetAuto(ContentPackAutoState::Done);
  Step(Animation * 2);
  EXPECT_TRUE(Finish(answer));
  EXPECT_EQ(Topmost(), "");
  EXPECT_EQ(std::ranges::count(SentEvents(), "content_pack_wait", &Recorded::Name), 1);
}

TEST_F(ContentPackWindow, WhoWantsEverythingIsToldTheRoomForEverything) {
  const Task<bool> answer = Offer(Place::Door);
  Click("everything");
  // Only crypt fails, but the player chose everything, so the window asks for 10 + 10 = 20 MB. The
  // free 3 MB come from FreeBytes.
  Packs.Set("crypt", {"", Failed, 10 * Megabyte, 0, ContentPackError::NoSpace});
  EXPECT_EQ(Ui.Read("spaceNeeded"), "Needed: 20 MB");
  EXPECT_EQ(Ui.Read("spaceFree"), "Free: 3 MB");
  Click("secondary");
  EXPECT_FALSE(Finish(answer));
}

TEST_F(ContentPackWindow, AMissingFileLeavesTwoWaysOutAndNoThird) {
  // Without an id there is nothing to download, so neither a main button nor a close button is
  // shown. Back is ignored as well, and the task stays open until the second button answers false.
  const Task<bool> unknown = Recover(std::nullopt);
  EXPECT_FALSE(Ui.Has("primary"));
  EXPECT_FALSE(Ui.Has("closeButton"));
  // The game may be loading when a file is missing, so the window has to lie above the loading
  // screen to be reached.
  EXPECT_GE(WindowManager::ActiveWindows.Topmost()->Canvas().Order(), Window_ContentPack::AboveLoadingScreen);
  WindowManager::HandleBack();
  Step(Animation);
  EXPECT_FALSE(unknown.Done());
  Click("secondary");
  EXPECT_FALSE(Finish(unknown));

  // With a known pack the main button starts the download, and Ready ends the wait without another
  // click, unlike at a door.
  const Task<bool> known = Recover("crypt");
  Click("primary");
  Packs.Set("crypt", {"", Downloading, 10 * Megabyte, 0});
  Packs.Set("crypt", {"", Ready, 10 * Megabyte, 10 * Megabyte});
  EXPECT_TRUE(Finish(known));
}

TEST_F(ContentPackWindow, TheNoticeFollowsTheDownloadAndSaysOnceThatAllIsHere) {
  auto& canvas = Spawn("Menu-Screen");
  EXPECT_TRUE(Ui.Has("downloadNow"));
  EXPECT_EQ(Ui.Read("downloadNowSize"), "20 MB");
  Packs.Set("crypt", {"", Downloading, 10 * Megabyte, 5 * Megabyte});
  // The bar counts over both packs: 5 MB of crypt and none of city, out of 20.
  EXPECT_EQ(Ui.Read("barLabel"), "5 of 20 MB");
  Packs.AutoStatus.FinishedThisLaunch = true;
  for (const char* id : {"crypt", "city"}) Packs.Set(id, {"", Ready});
  Packs.SetAuto(ContentPackAutoState::Done);
  EXPECT_TRUE(Ui.Has("doneLabel"));
  Step(UIContentPackMenuNotice::DoneSeconds + 0.1);
  EXPECT_FALSE(Ui.Has("doneLabel"));
  canvas.Destroy();
  Step();
  // The status still says that everything finished in this launch, yet a fresh menu doesn't repeat
  // the message. That it was shown has to outlast the destroyed screen.
  Spawn("Menu-Screen");
  EXPECT_FALSE(Ui.Has("doneLabel"));
}
}  // namespace
