/*
 * Feeds typed lines to a console processor and compares the text that comes back, after testing
 * two stages on their own: splitting a line into words and converting words into values. The
 * fixture registers a few small commands and creates a scene for their targets. Complaints go to
 * the log, and taking them empties it, so each check sees only what came since the last one.
 */
#include "game/devtools/console/commands/member_command.hpp"
#include "game/devtools/console/debug_console_processor.hpp"
#include "game/devtools/console/log/logs_container.hpp"
#include "game/devtools/console/suggestions/suggestions.hpp"
#include "game/devtools/members/command_line_text.hpp"
#include "game/dungeons/logic/layout/layout_geometry.hpp"
#include "tests/logged.hpp"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {
enum class Pace { fast, slow };
// Gives its arguments back as text, so that a result like "3 fast false" shows which values the
// line led to.
std::string Cmd(int count, Pace mode, bool verbose) { return fmt::format("{} {} {}", count, EnumName(mode), verbose); }
std::string Echo(std::string text) { return text; }
Vec3 Twice(Vec3 point) { return point * 2; }
std::vector<std::string> Names() { return {"Ajax", "old man"}; }

struct Lamp : Component {
  int Oil = 3;
  void Heal() {
    if (Oil < 0) throw std::runtime_error("cracked");
    Oil = 9;
  }
};
struct Well : Entity {
  void Heal() { ++Heals; }
  int Heals = 0;
};

struct ConsoleTest : testing::Test {
  ConsoleTest() {
    // count has no default and must be given; mode and verbose fall back to fast and false.
    Add(DescribeMember("&Cmd", &Cmd),
        {.Options = {{.Name = "count", .AlternativeNames = {"c"}}, {"mode", "fast"}, {"verbose", "false"}}});
    Add(DescribeMember("&Echo", &Echo),
        {.Options = {{.Name = "text", .DynamicValuesProviderCommandNames = {"names"}}}});
    Add(DescribeMember("&Twice", &Twice), {.Options = {{"point"}}});
    Add(DescribeMember("&Names", &Names), {.DisplayOptions = CommandDisplayOptions::Dashboard});
    Add(DescribeMember("&Lamp::Oil", &Lamp::Oil));
  }
  ~ConsoleTest() override { Scenes::Unload(*Room); }

  void Add(MemberDescriptor member, DebugCommandAttribute attribute = {}) {
    Console->Commands.RegisterCommand(member, attribute);
  }
  std::string Run(std::string_view line) {
    // A command with several targets can return several values, of which only the last is given
    // here; a line that returns none reads as "refused".
    auto results = Console->ExecuteCommand(line).ReturnValues;
    return results.empty() ? "refused" : results.back().ReturnValue.Text;
  }

  std::unique_ptr<DebugConsoleProcessor> Console = std::make_unique<DebugConsoleProcessor>();
  Ptr<Scene> Room = Scenes::Create("Room", true);
};
}  // namespace

TEST(CommandLineText, FallsIntoWordsAtBlanksOutsideOfQuotes) {
  using CommandLineText::SplitCommandLine;
  // An empty pair of quotes gives no word.
  EXPECT_THAT(SplitCommandLine(R"(a  "b c" "" 3)"), ElementsAre("a", "b c", "3"));
  EXPECT_THAT(SplitCommandLine(R"("it's" --x="1 2" "open end)"), ElementsAre("it's", R"(--x="1 2")", "\"open end"));
  // A tab doesn't part words. Single quotes directly within double ones go as well, but double
  // quotes within single ones stay.
  EXPECT_THAT(SplitCommandLine("a\tb \"'c'\" '\"d\"'"), ElementsAre("a\tb", "c", "\"d\""));
  // -5 is a negative number and not a name, so the result is 5, the place of the blank before
  // --far.
  EXPECT_EQ(CommandLineText::GetFirstNamedParameter("go -5 --far=1"), 5u);
  EXPECT_FALSE(CommandLineText::GetFirstNamedParameter("go-on -5 ---x"));
}

TEST(Converters, ReadWhatADeveloperTypes) {
  EXPECT_TRUE(ConvertFromString<bool>("APPROVE"));
  EXPECT_THROW(ConvertFromString<bool>("ok"), std::invalid_argument);
  // Blanks, commas and brackets all work, and a third number is dropped, whereas Vec3 below
  // refuses two.
  for (auto text : {"1 2", "1,2", "(1, 2)", "[1,2]", "1 2 3"})
    EXPECT_EQ(ConvertFromString<Vec2>(text), (Vec2{1, 2})) << text;
  EXPECT_EQ(ConvertFromString<Vec3>("5"), (Vec3{5, 5, 5}));
  EXPECT_EQ(ConvertFromString<Vec3>("()"), Vec3());
  EXPECT_EQ(ConvertFromString<Int3>("(1200, -3, 40)"), (Int3{1200, -3, 40}));
  EXPECT_ANY_THROW(ConvertFromString<Int3>("1.5 2 3"));
  for (auto text : {"1 2", "((1, 2, 3))", "(1, 2, 3]"}) EXPECT_ANY_THROW(ConvertFromString<Vec3>(text)) << text;
  EXPECT_THAT(ConvertFromString<std::vector<std::vector<int>>>("[[1,2],[3]]"),
              ElementsAre(ElementsAre(1, 2), ElementsAre(3)));
  for (auto text : {"1 0 0", "RED", "#f00"}) EXPECT_EQ(ConvertFromString<Color>(text), (Color{1, 0, 0, 1})) << text;
  // 0.5 * 255 is 127.5, which is cut to 127; the single number reaches alpha too.
  EXPECT_EQ(ConvertFromString<Color32>("0.5").A, 127);
}

TEST_F(ConsoleTest, LinesReachTheirCommands) {
  // m leads to n and n to 4, so a replacement is itself searched for defines.
  Console->Defines["n"] = "4";
  Console->Defines["m"] = "#n";
  Console->Defines["whole"] = "cmd 7 slow";
  // Braces run first and their result becomes an argument: {echo 1} gives 1, which fills a Vec3,
  // and doubling that twice gives 4. A word like #ff0000 that is no define stays as it is.
  const std::pair<const char*, const char*> cases[]{
      {"cmd 3", "3 fast false"},
      {"  cmd -3 slow -verbose", "-3 slow true"},
      {"cmd --mode=slow -c 2", "2 slow false"},
      {"cmd 1 --verbose-", "1 fast false"},
      {"cmd 1 --verbose=\"false\"", "1 fast false"},
      {"echo \"two words\"", "two words"},
      {"twice (1, 2, 3)", "(2.0, 4.0, 6.0)"},
      {"twice {twice {echo 1}}", "(4.0, 4.0, 4.0)"},
      {"cmd {echo 5} {echo slow}", "5 slow false"},
      {"cmd #m", "4 fast false"},
      {"#whole", "7 slow false"},
      {"echo #ff0000", "#ff0000"},
      {"names", "[Ajax, old man]"},
  };
  for (auto [line, result] : cases) EXPECT_EQ(Run(line), result) << line;
  EXPECT_THAT(TakeWarnings(), IsEmpty());
}

TEST_F(ConsoleTest, RefusedLinesSayWhyAndLeaveNothingBehind) {
  const std::pair<const char*, const char*> cases[]{
      {"foo", R"(There is no command with name "foo")"},
      {"cmd --mode=slow", "There are some parameters not set\ncount"},
      {"cmd --count", "Try `cmd --help'"},
      {"cmd many", "'many' is no int"},
      {"oil", "There are no provided targets"},
      {"  ", "the line is empty"},
  };
  for (auto [line, complaint] : cases) {
    EXPECT_EQ(Run(line), "refused") << line;
    // Exactly one error: a row would fail here too if the quiet run of the row before it had
    // logged one.
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(complaint)));
    EXPECT_THAT(Console->ExecuteCommand(line, true).ReturnValues, IsEmpty());  // the same without an error in the log
  }
  EXPECT_EQ(Run("cmd 1 slow -h --loud"), "refused");
  EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("there are no options with names:\n    --loud\n")));
  EXPECT_EQ(Run("cmd 1"), "1 fast false");  // the -h and the "slow" of the refused line are forgotten

  // A define that leads to itself must not be replaced for ever; the word stays and a warning is
  // logged.
  Console->Defines["ring"] = "#ring";
  EXPECT_EQ(Run("echo #ring"), "#ring");
  EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("Define replaceing")));
}

TEST_F(ConsoleTest, MembersRunOnEachOfTheirTargets) {
  const CommandDeclaration lamps(DescribeMember("&Lamp::Heal", &Lamp::Heal)),
      wells(DescribeMember("&Well::Heal", &Well::Heal)),
      phones(DescribeMember("&Names", &Names), {.Name = "only-on-phones", .Platforms = TargetPlatforms::Mobile});
  // Building a declaration puts it on the shared list. These three are locals, so they are taken
  // off again before they go out of scope.
  CommandDeclaration::All().resize(CommandDeclaration::All().size() - 3);
  Console->Commands.RegisterDeclared({&lamps, &wells, &phones}, TargetPlatforms::PC);
  Lamp &first = Room->Create("first").Add<Lamp>(), &second = Room->Create("second").Add<Lamp>();
  // Not active, so "oil 5" passes it by and its Oil stays 3.
  Lamp& hidden = Room->Create("hidden", nullptr, false).Add<Lamp>();

  Run("oil 5");
  Run("oil -1 first");
  EXPECT_EQ(std::tuple(first.Oil, second.Oil, hidden.Oil), std::tuple(-1, 5, 3));
  EXPECT_EQ(Run("oil"), "5");
  // first holds -1 and throws, yet second must still be healed.
  Run("Lamp.heal");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("cracked")));
  EXPECT_EQ(second.Oil, 9);

  auto well = std::make_unique<Well>();
  // A Well is no component of the scene, so the processor must be told of it.
  Console->InstanceTargets.Register(well.get());
  Run("Well.heal");
  EXPECT_EQ(well->Heals, 1);
  EXPECT_FALSE(Console->Commands.Find("only-on-phones"));
}

TEST_F(ConsoleTest, HelpShowsOptionsAndTheirValues) {
  Run("cmd -h");
  EXPECT_THAT(TakeInfos().back(),
              HasSubstr("Options:\n    --count|c=    \n    --mode[=fast, -slow]    \n    --verbose    \n"));
  // The typed part is repeated with alpha 00, so the visible hint starts where the input ends;
  // count is already set and no longer named.
  EXPECT_EQ(InlineHint(Console->Commands, "cmd 1 "), "<alpha=#00>cmd 1 <alpha=#FF> [mode] -verbose -h");
  EXPECT_EQ(InlineHint(Console->Commands, "cmd -c"), "");
}

TEST_F(ConsoleTest, SuggestsCommandsOptionsAndValues) {
  Add(DescribeMember("&SpawnEnemy", &Names));
  Add(DescribeMember("&EnemySpawn", &Names));
  // A word without a dash matches the parts of a name in either order, "Enemy-Spawn" only in its
  // own. A finished value ends in a blank, while --mode doesn't, as its value comes next.
  const std::pair<const char*, std::vector<std::string>> cases[]{
      {"enemyspawn", {"spawn-enemy ", "enemy-spawn "}},
      {"Enemy-Spawn", {"enemy-spawn "}},
      {"hl", {}},
      {"name", {}},  // "names" is shown only on the dashboard
      {"cmd --mo", {"cmd --mode"}},
      {"cmd --mode", {"cmd --mode=fast ", "cmd --mode=slow "}},
      {"cmd --mode=sl", {"cmd --mode=slow "}},
      {"cmd 1 sl", {"cmd 1 slow "}},
      {"cmd --mode=slow -co", {"cmd --mode=slow -c"}},
      {"cmd 1 --verbose --", {"cmd 1 --verbose --mode", "cmd 1 --verbose --help"}},
      {"echo ", {"echo Ajax ", "echo \"old man\" "}},
  };
  for (auto& [line, expected] : cases) {
    std::vector<std::string> taken;
    for (auto& suggestion : SuggestCommands(Console->Commands, line)) taken.push_back(suggestion.FullText);
    EXPECT_EQ(taken, expected) << line;
  }
}

TEST(LogsContainer, FiltersTheGamesMessagesButNotItsOwn) {
  LogsContainer logs;
  // The tag at the start marks the console's own record: it passes the filter for warnings and
  // isn't counted. In the next record the tag stands inside the text, so that one belongs to the
  // game.
  logs.Add(LogRecord::From(LogKind::Log, "[console:input] walk n"));
  logs.Add(LogRecord::From(LogKind::Log, "a walk [console:Output] on"));
  logs.Add(LogRecord::From(LogKind::Warning, "stuck"));
  logs.Filter("", std::vector{LogKind::Warning});
  ASSERT_EQ(logs.FilteredLogs().size(), 2u);
  EXPECT_EQ(logs.FilteredLogs()[0]->DisplayString("al"), "w<mark=#ffff00aa>al</mark>k n");
  EXPECT_EQ(logs.GetMessagesCountFor(LogKind::Log), 1);
  logs.Filter("walk", std::nullopt);
  EXPECT_EQ(logs.FilteredLogs().back()->Message, "a walk [console:Output] on");
}
