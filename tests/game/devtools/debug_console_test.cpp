#include "game/devtools/console/debug_console.hpp"

#include "engine/platform/files.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_input_field.hpp"
#include "game/devtools/console/commands/member_command.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "tests/game/support/game_test.hpp"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
using DebugConsoleTest = GameTest;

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
    ui.Press(Key::Tab);
    ui.Type("25");
    EXPECT_EQ(UiInputField::Current()->Text(), "hero.gold 25");
    ui.Press(Key::Enter);
    EXPECT_EQ(HeroSave().Wallet[CurrencyType::Gold].Amount.Value(), 25);
    EXPECT_THAT(ui.Read("logRoom/log"), HasSubstr("hero.gold 25"));
    ui.Press(Key::UpArrow);
    EXPECT_EQ(UiInputField::Current()->Text(), "hero.gold 25");
    ui.Press(Key::Backquote);
    EXPECT_FALSE(console.IsOpened());
  }
  EndGame();
  StartGame();
  EXPECT_THAT(DebugConsole::Create().Processor.CommandsHistory.Commands(), ElementsAre("hero.gold 25"));
}

TEST_F(DebugConsoleTest, TheBridgeGivesEveryLineOneResult) {
  DebugConsole::Create().Processor.Commands.RegisterCommand(
      std::make_unique<MemberCommand>(DescribeMember("&Hang", &Hang), DebugCommandAttribute()));
  Files::WriteFlushed(DataFolder() / "remote-command-old.cmd.taken", "a wait 1\n");
  RemoteCommands::Create();
  Step(0.1);
  Files::WriteFlushed(
      DataFolder() / "remote-command-1.cmd",
      "a dance\r\n\n  b\nb wait 1\nc walk up 3\nd walk n 3\ne attack many\nf teleport Troy\ng hang\nh seed 1\n");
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
  EXPECT_EQ(TakeErrors().size(), 1u);  // the console's own word on "many"
  EXPECT_FALSE(exists(DataFolder() / "remote-command-1.cmd"));
}
