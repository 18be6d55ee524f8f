/*
 * Clicks through the developer dashboard as a user would and checks what the commands behind its
 * controls did. The fixture registers functions and variables under test.odd; the functions leave
 * their arguments as text in a shared string, and the variables are read and set directly. The
 * category has to be opened before the driver can use these controls. The layout test stands apart
 * and builds its own small canvas.
 */
#include "game/devtools/dashboard/dashboard.hpp"

#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/devtools/console/debug_console.hpp"
#include "game/devtools/dashboard/command_presenter.hpp"
#include "game/devtools/dashboard/dashboard_layout.hpp"
#include "game/devtools/dashboard/widgets/control_kind.hpp"
#include "tests/game/support/game_test.hpp"

namespace {
enum class Wind { Boreas, Notos, Euros };
// Five values give a dropdown, where the three of Wind give a row of buttons.
enum class Muse { Clio, Thalia, Erato, Urania, Calliope };

std::string called;
bool fog;
Muse muse;
Wind wind;
void Nothing() { called = "nothing"; }
void Blow(Wind wind) { called = EnumName(wind); }
void Invoke(Muse who) { called = EnumName(who); }
void Count(int number) { called = std::to_string(number); }
void Light(bool on) { called = ConvertToString(on); }
void Send(int count, std::string label, bool fast) { called = fmt::format("{} {} {}", count, label, fast); }

struct DashboardTest : GameTest {
  void SetUp() override {
    GameTest::SetUp();
    Console = &DebugConsole::Create();
    Create("events").Add<UiEvents>();
    // These globals outlive a test, so each test starts by setting them to known values.
    called.clear();
    fog = false;
    muse = Muse::Erato;
    wind = Wind::Euros;
    Add(DescribeMember("&Nothing", &Nothing));
    Add(DescribeMember("&Blow", &Blow), {{"wind"}});
    Add(DescribeMember("&Blow", &Blow), {{"wind", "Notos"}}, "blow-optionally");
    Add(DescribeMember("&Invoke", &Invoke), {{"who"}});
    Add(DescribeMember("&Count", &Count), {{"number"}});
    Add(DescribeMember("&Light", &Light), {{"on", "true"}});
    Add(DescribeMember("&Send", &Send), {{"count"}, {"label", "-"}, {"fast", "false"}});
    Add(DescribeMember("&fog", &fog));
    Add(DescribeMember("&muse", &muse));
    Add(DescribeMember("&wind", &wind));
    // Shown on the console alone, so the dashboard must leave it out.
    Add(DescribeMember("&Nothing", &Nothing), {}, "hidden", CommandDisplayOptions::Console);
  }

  // With an empty name the command takes that of its member, as in test.odd.nothing.
  void Add(MemberDescriptor member, std::vector<OptionDeclaration> options = {}, std::string name = {},
           CommandDisplayOptions shown = CommandDisplayOptions::All) {
    Console->Processor.Commands.RegisterCommand(std::make_unique<MemberCommand>(
        member, DebugCommandAttribute{
                    .Prefix = "test.odd", .Name = name, .Options = std::move(options), .DisplayOptions = shown}));
  }

  void OpenCategory() {
    Console->Open();
    Step(1.1);
    Ui.Find("categories/test.odd").Find<UiToggle>()->SetOn(true);
    Step(0.1);
  }

  Ref<DebugConsole> Console;
  UiDriver Ui;
};
}  // namespace

// A single enum without a default gives choices and a single number an input, while several
// parameters or a lone bool with a default give just a button. A bool variable becomes a toggle.
TEST_F(DashboardTest, ACommandsControlFollowsItsParameters) {
  for (auto [name, kind] : {std::pair("nothing", ControlKind::Button),
                            {"blow", ControlKind::Switch},
                            {"blow-optionally", ControlKind::Input},
                            {"invoke", ControlKind::Dropdown},
                            {"count", ControlKind::Input},
                            {"light", ControlKind::Button},
                            {"send", ControlKind::Button},
                            {"fog", ControlKind::Toggle},
                            {"muse", ControlKind::Dropdown}})
    EXPECT_EQ(ControlFor(*FindMemberCommand(fmt::format("test.odd.{}", name))), kind) << name;
}

TEST_F(DashboardTest, ControlsRunTheirCommandsAndShowValues) {
  OpenCategory();
  EXPECT_FALSE(Ui.Has("groups/test.odd.hidden"));
  Ui.Click("test.odd.nothing");
  EXPECT_EQ(called, "nothing");
  Ui.Click("test.odd.fog/value");
  EXPECT_TRUE(fog);
  for (int i = 0; i < 2; ++i) {  // a row of buttons, which can be pressed again
    // Emptied before each press, or the second one could pass on the text left by the first.
    called.clear();
    Ui.Click("test.odd.blow/~Euros");
    EXPECT_EQ(called, "Euros");
  }

  Ui.Click("test.odd.invoke/value");
  // Thalia is value 1 but item 2, because the list of a command starts with an extra entry; that
  // of the variable muse starts with Clio at item 0.
  Ui.Click("test.odd.invoke/item[2]");
  EXPECT_EQ(called, "Thalia");
  EXPECT_EQ(Ui.Read("test.odd.invoke/value/label"), "");
  EXPECT_EQ(Ui.Read("test.odd.muse/value/label"), "Erato");
  Ui.Click("test.odd.muse/value");
  Ui.Click("test.odd.muse/item[0]");
  EXPECT_EQ(muse, Muse::Clio);

  Ui.Click("test.odd.count/input");
  Ui.Press(Key::Backspace);
  // The letter doesn't get into the number, so Count receives 7.
  Ui.Type("a7");
  Ui.Click("test.odd.count/run");
  EXPECT_EQ(called, "7");

  auto isOn = [&](size_t choice) { return Ui.Find("test.odd.wind").FindAllBelow<UiToggle>()[choice]->IsOn(); };
  EXPECT_TRUE(isOn(2));
  // Changed behind the dashboard's back; opening the console again must read the values anew.
  muse = Muse::Urania;
  wind = Wind::Boreas;
  Console->Close();
  Console->Open();
  EXPECT_EQ(Ui.Read("test.odd.muse/value/label"), "Urania");
  EXPECT_TRUE(isOn(0));
  EXPECT_FALSE(isOn(2));
}

TEST_F(DashboardTest, TheInfoPanelAsksForArguments) {
  OpenCategory();
  // Opens the panel, picks a value for fast if one is given, executes and returns what Send
  // recorded. The panel must be gone after each run.
  auto run = [&](std::string_view fast) {
    Ui.Click("test.odd.send");
    if (!fast.empty()) Ui.Click(fmt::format("commandInfo/fast/~{}", fast));
    Ui.Click("commandInfo/execute");
    EXPECT_FALSE(Ui.Has("commandInfo"));
    return called;
  };
  EXPECT_EQ(run(""), "0 - false");
  // fast was not touched, so the line leaves it out and its default applies, while count has no
  // default and is sent as 0.
  EXPECT_EQ(Console->Processor.CommandsHistory.Commands().back(), R"(test.odd.send --count="0" --label="-" )");
  EXPECT_EQ(run("true"), "0 - true");
  EXPECT_EQ(run("false"), "0 - false");

  Ui.Click("test.odd.send");
  Ui.Click(Vec2{5, 5});  // outside of the command's window
  EXPECT_FALSE(Ui.Has("commandInfo"));

  Ui.Click("test.odd.send");
  EXPECT_TRUE(Ui.Has("Blocker"));
  // The console closes with the panel still open, and the blocker must go with it.
  Console->Close();
  Step(0.1);
  EXPECT_FALSE(Ui.Has("Blocker"));
}

TEST_F(DashboardTest, CommandsThatComeLaterAreShownToo) {
  OpenCategory();
  Add(DescribeMember("&Nothing", &Nothing), {}, "late");
  Step(0.1);
  // The selection has gone back to All, although OpenCategory had chosen test.odd.
  EXPECT_TRUE(Ui.Find("categories/All").Find<UiToggle>()->IsOn());
  EXPECT_TRUE(Ui.Has("groups/test.odd.late"));
}

TEST(DashboardLayout, FillsRowsAndLeavesRoomInAnEmptyOne) {
  auto scene = Scenes::Create("Test", true);
  SceneObject& canvas = scene->Create<UiRect>("canvas");
  canvas.Add<UiCanvas>();
  SceneObject& group = scene->Create<UiRect>("group", &canvas.Tf());
  static_cast<UiRect&>(group.Tf()).SetSize({500, 400});
  group.Add<DashboardLayout>();
  std::vector<UiRect*> controls;
  for (int i = 0; i < 3; ++i) {
    SceneObject& control = scene->Create<UiRect>("control", &group.Tf());
    control.Add<UiLayoutElement>().SetMin({200, 50});
    controls.push_back(static_cast<UiRect*>(&control.Tf()));
  }
  // Sizes are valid only after the layout has run. Two controls and a gap of 15 fill the width: 2
  // * 242.5 + 15 = 500. The third is alone in its row and gets 290 instead of the full width; its
  // row lies 50 + 15 = 65 lower.
  UiCanvas::FlushAll();
  EXPECT_FLOAT_EQ(controls[0]->Size().X, 242.5f);
  EXPECT_FLOAT_EQ(controls[1]->In(group.Tf()).Max.X, 250);
  EXPECT_FLOAT_EQ(controls[2]->Size().X, 290);
  EXPECT_FLOAT_EQ(controls[0]->In(group.Tf()).Max.Y - controls[2]->In(group.Tf()).Max.Y, 65);
  Scenes::Unload(*scene);
}
