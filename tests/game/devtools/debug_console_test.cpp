/*
 * Runs the developer console inside a started game: its keys and history, themes, the scrolling
 * log, frame timing and the file bridge for remote commands. Input goes through the UI driver,
 * straight to the processor or through a file. The tests step the frame loop themselves before
 * they check what takes time to settle.
 */
#include "game/devtools/console/debug_console.hpp"

#include "engine/platform/files.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/render/frame_timing.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_input_field.hpp"
#include "game/devtools/console/commands/member_command.hpp"
#include "game/devtools/console/log_list/log_presenter.hpp"
#include "game/devtools/console/log_list/logs_list.hpp"
#include "game/devtools/console/theme/section_theme.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "tests/game/support/game_test.hpp"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {
struct DebugConsoleTest : GameTest {
  void SetUp() override {
    GameTest::SetUp();
    Facade::Host->Prefs.Set("ConsoleLastTabIndex", 0);  // the tab with the log
  }
};

// Never finishes, so the bridge has to give it up by its own time limit.
Task<> Hang() {
  co_await Wait::Until({}, [] { return false; });
}
}  // namespace

TEST_F(DebugConsoleTest, IsUsedByKeysAndRemembersItsHistory) {
  {
    DebugConsole& console = DebugConsole::Create();
    Create("events").Add<UiEvents>();
    UiDriver ui;
    ui.Press(Key::Backquote);
    ASSERT_TRUE(console.IsOpened());
    ui.Type("gold");
    // Tab completes the name and adds a blank, so 25 can follow at once.
    ui.Press(Key::Tab);
    ui.Type("25");
    EXPECT_EQ(UiInputField::Current()->Text(), "hero.gold 25");
    ui.Press(Key::Enter);
    EXPECT_EQ(HeroSave().Wallet[CurrencyType::Gold].Amount.Value(), 25);
    EXPECT_THAT(ui.Read("list/content"), HasSubstr("hero.gold 25"));
    ui.Press(Key::UpArrow);
    EXPECT_EQ(UiInputField::Current()->Text(), "hero.gold 25");
    ui.Press(Key::Backquote);
    EXPECT_FALSE(console.IsOpened());
  }
  // After a restart the new console has to get the line from what was stored.
  EndGame();
  StartGame();
  EXPECT_THAT(DebugConsole::Create().Processor.CommandsHistory.Commands(), ElementsAre("hero.gold 25"));
}

TEST_F(DebugConsoleTest, EverySectionFollowsTheTheme) {
  DebugConsole& console = DebugConsole::Create();
  UiDriver ui;
  auto tint = [&](std::string_view path) { return ui.Find(path).Find<UiGraphic>()->Tint().ToString(); };
  console.SetTheme("Marble");  // while the sections are hidden
  console.Open();
  EXPECT_EQ(tint("DebugConsole/list"), "#f8f3e8e0");         // the theme's colour for the list
  EXPECT_EQ(tint("DebugConsole/searchInput"), "#f1e9d9ff");  // the theme's background
  console.SetTheme("Night");
  EXPECT_EQ(tint("DebugConsole/list"), "#060c18c0");
  // Without a theme the sections fall back to plain colours, here opaque black and grey.
  for (auto& section : console.FindAllBelow<SectionTheme>()) section->UpdateTheme(nullptr);
  EXPECT_EQ(tint("DebugConsole/list"), "#000000ff");
  EXPECT_EQ(tint("DebugConsole/submit"), "#808080ff");
}

TEST_F(DebugConsoleTest, TheLogFollowsAFingerAndItsNewestRecord) {
  DebugConsole& console = DebugConsole::Create();
  Step(0.1);
  // Drops the records of the start, because add numbers a record by the size of the log and the
  // first must be 0.
  console.Clear();
  Create("events").Add<UiEvents>();
  console.Open();
  auto add = [&](int count) {
    for (int i = 0; i < count; ++i)
      console.Logs.Add({.Message = fmt::format("record {}", console.Logs.AllLogs().size())});
  };
  UiDriver ui;
  add(1000);
  Step(1);
  const Rect list = ui.RectOf("DebugConsole/list");
  // The last row on display, which is the newest record only while the list stands at its end.
  auto newest = [&] { return console.FindBelow<UILogsList>()->Rows().back(); };
  // How far the last row has risen above the lower edge of the list; 0 means that the end is in
  // place.
  auto gap = [&] { return newest()->Area().ScreenRect().Min.Y - list.Min.Y; };
  EXPECT_EQ(newest()->Log().Message, "record 999");
  add(3);
  Step(0.7);
  EXPECT_EQ(newest()->Log().Message, "record 1002");
  EXPECT_NEAR(gap(), 0, 1);

  // While the game is paused the list follows the finger, but neither coasts nor springs back.
  Time::SetScale(0);
  ui.Drag("DebugConsole/list", {0, 300}, 20);
  const float pulled = gap();
  // The finger moved 300, but the list follows by less than 250, as it resists a pull beyond its
  // end.
  EXPECT_GT(pulled, list.Size().Y * 0.1f);
  EXPECT_LT(pulled, 250);
  Step(0.5);
  EXPECT_EQ(gap(), pulled);
  Time::SetScale(1);
  Step(2);
  EXPECT_NEAR(gap(), 0, 1);

  // Away from its end the list must hold its place: once it has coasted out, five new records
  // don't change the last row.
  ui.Drag("DebugConsole/list", {0, -300}, 20);
  Step(4);
  const std::string message = newest()->Log().Message;
  add(5);
  Step(0.5);
  EXPECT_EQ(newest()->Log().Message, message);
  ui.Click("scrollToEnd");
  console.Close();
  add(5000);
  console.Open();
  Step(0.5);  // too short to scroll through all new records
  // 1000 + 3 + 5 + 5000 records, counted from 0, end at 6007.
  EXPECT_EQ(newest()->Log().Message, "record 6007");
  EXPECT_NEAR(gap(), 0, 1);

  console.Logs.Add({.Message = "taller than the list" + std::string(60, '\n')});
  // The tall record took the place of number 6008, so this one is 6009.
  add(1);
  console.Processor.ExecuteCommand("console.scroll-to 1", true);
  Step(0.1);
  EXPECT_EQ(newest()->Log().Message, "record 6009");
  EXPECT_NEAR(gap(), 0, 1);
}

TEST_F(DebugConsoleTest, FramesAreTimed) {
  DebugConsole& console = DebugConsole::Create();
  console.Processor.ExecuteCommand("frame-timing 0");
  EXPECT_THAT(TakeErrors(), ElementsAre("[FrameTimingProbe] seconds must be above 0"));
  // Latest is shared by the whole program, so it is cleared however the test ends.
  Finally stopTiming{[] { FrameTimings::Latest.reset(); }};
  FrameTimings::Latest = {.CpuFrame = 20, .CpuMainThread = 5};
  TakeInfos();
  // The twentieth frame of 0.1 s passes the limit at 2.0 s; a limit between two frames keeps
  // rounding from changing the count. The samples are 20 down to 1, since 20 is still taken
  // although the loop sets 19 before its first step: the average is 210 / 20 = 10.5.
  console.Processor.ExecuteCommand("frame-timing 1.95");
  for (int i = 19; i >= 0; --i) {
    FrameTimings::Latest->CpuFrame = i;
    FrameLoop::Step(0.1);
  }
  EXPECT_THAT(TakeInfos(), Contains(testing::AllOf(
                               HasSubstr("10.0 fps (target 30)\nframe avg 10.50 ms, p50 11.00, p95 20.00 (20 frames)"),
                               HasSubstr("\nmain thread avg 5.00 ms, p50 5.00, p95 5.00 (20 frames)"),
                               HasSubstr("\nGPU n/a: the device reports no GPU time"))));
}

TEST_F(DebugConsoleTest, TheBridgeGivesEveryLineOneResult) {
  DebugConsole::Create().Processor.Commands.RegisterCommand(
      std::make_unique<MemberCommand>(DescribeMember("&Hang", &Hang), DebugCommandAttribute()));
  // Lies there before the bridge exists, so its command counts as stale and must not run.
  Files::WriteFlushed(DataFolder() / "remote-command-old.cmd.taken", "a wait 1\n");
  RemoteCommands::Create();
  Step(0.1);
  // The empty b and its repeated id are reported ahead of a, although a comes first in the file.
  // The blank line gives no result.
  Files::WriteFlushed(
      DataFolder() / "remote-command-1.cmd",
      "a dance\r\n\n  b\nb wait 1\nc walk up 3\nd walk n 3\ne attack many\nf teleport Troy\ng hang\nh seed 1\n");
  // 400 s of game time, enough for g and h to reach their limits of 180 s one after the other.
  for (int i = 0; i < 4000; ++i) FrameLoop::Step(0.1);

  auto results = TakeWarnings();
  std::erase_if(results, [](auto& line) { return !line.starts_with("[Remote]"); });
  EXPECT_THAT(results, ElementsAre("[Remote] a fail stale: written before the game started (wait 1)",
                                   "[Remote] b fail empty command", HasSubstr("b fail duplicate id"),
                                   "[Remote] a fail unknown command 'dance': 'list' prints every command",
                                   HasSubstr("c fail invalid_argument: direction 'up'"),
                                   "[Remote] d fail logic_error: there is no living hero",
                                   testing::AllOf(HasSubstr("e fail"), HasSubstr("'many' is no int")),
                                   "[Remote] f fail no teleport point 'Troy': 'list-tp-points' prints them",
                                   "[Remote] g fail timeout: the command did not finish in 180 s",
                                   "[Remote] h fail timeout after 180 s, still waiting for hero"));
  EXPECT_EQ(TakeErrors().size(), 1u);  // the console's own error about "many"
  EXPECT_FALSE(exists(DataFolder() / "remote-command-1.cmd"));
}
