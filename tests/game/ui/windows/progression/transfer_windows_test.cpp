// Progress goes from one device to another through the windows, by a pasted code.
#include "engine/core/application.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/services/desktop_system.hpp"
#include "engine/ui/ui_driver.hpp"
#include "engine/ui/widgets/ui_input_field.hpp"
#include "game/save/slots/transfer/cloud_storage_migrator.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/progression/transfer/import_code_clipboard_paste.hpp"
#include "tests/game/support/migration_database.hpp"
#include "tests/game/support/whole_game_test.hpp"
#include "tests/support/failing_disk.hpp"

// Only the names are needed for WindowOf. They stand outside the unnamed namespace so that they
// mean the game's own windows.
class Window_ExportProgress;
class Window_ImportProgress;

namespace {
// Plays both devices one after the other in the same process: export, end the game, delete its
// data, boot again. What the second device knows of the first is the code and the copy in Cloud.
struct TransferWindows : WholeGameTest {
  void PrepareHost(PlatformHost& host) override {
    Cloud.ServeTo(host);
    // Sharing puts its text on the clipboard here, where the test can read it.
    host.Share = std::make_unique<DesktopShare>(*host.Clipboard);
  }
  // The version is replaced after the boot, in both places that hold it, so that they agree.
  void BootAs(const char* version) {
    BootToMenu();
    Facade::Host->Device.AppVersion = version;
    Application::Version = version;
  }
  static auto& Gold() { return HeroSave().Wallet[CurrencyType::Gold].Amount; }

  // Sleeps in each frame. Otherwise the game's time limits could run out before the network has answered.
  void Await(std::string_view path) {
    // Gives up after 20,000 frames, which is 200 seconds for the game but at least 10 seconds of
    // real time for the network.
    for (int frame = 0; frame < 20'000 && !Ui.Has(path); ++frame) {
      FrameLoop::Step(0.01);
      std::this_thread::sleep_for(std::chrono::microseconds(500));
    }
    // A failed ASSERT leaves only this method. The calling test goes on and reports further
    // failures.
    ASSERT_TRUE(Ui.Has(path)) << path;
    Step(0.5);
  }
  std::string ExportHeroWithGold(int gold, const char* version = "1.24.0") {
    BootAs(version);
    Gold() = gold;
    WindowManager::OpenWindowAsync(WindowOf<Window_ExportProgress>).Detach();
    Await("ExportProgress/export");
    Ui.Click("ExportProgress/export");
    Await("ExportProgress/copy");
    Ui.Click("ExportProgress/copy");
    // Has to be read before sharing, which overwrites the clipboard with a longer text that ends
    // in the code.
    const std::string code = Facade::Host->Clipboard->Text();
    Ui.Click("ExportProgress/share");
    Step();
    EXPECT_THAT(Facade::Host->Clipboard->Text(), testing::EndsWith("Code:\n" + code));
    EndGame();
    // Turns the next boot into a new device. The game is ended first, so that it can't write its
    // files again afterwards.
    std::filesystem::remove_all(DataFolder());
    return code;
  }
  // Types nothing: the click on the field takes the code from the clipboard, which is therefore
  // filled first. It returns right after the import was started, so callers wait for the window
  // with the result.
  void Import(const std::string& clipboard) {
    Facade::Host->Clipboard->SetText(clipboard);
    WindowManager::OpenWindowAsync(WindowOf<Window_ImportProgress>).Detach();
    Await("ImportProgress/continue");
    Ui.Click("ImportProgress/continue");
    Step(0.5);
    Ui.Click("ImportProgress/importCode");
    Step(0.5);
    Ui.Click("ImportProgress/import");
  }

  // Belongs to the fixture and not to the game, so the uploaded copy outlives EndGame.
  MigrationDatabase Cloud;
  UiDriver Ui;
};

TEST_F(TransferWindows, AWrongCodeChangesNothingAndTheRightOneBringsTheHero) {
  std::string log;
  const LogListener listener([&](const LogMessage& message) { log += message.Text; });
  const std::string code = ExportHeroWithGold(77);
  BootAs("1.24.0");
  Gold() = 5;
  // Well formed, but not the code that was exported, so the refusal comes from the lookup and not
  // from the format.
  Import("6f0c1d5e-03ab-4c21-9b7d-0123456789ef");
  Await("ImportProgress-Failed");
  EXPECT_FALSE(TakeErrors().empty());
  EXPECT_EQ(Gold().Value(), 5);
  EXPECT_THAT(Ui.Read("ImportProgress-Failed"), testing::HasSubstr("Check the code"));
  Ui.Click("ImportProgress-Failed/closeButton");
  Step(1);

  {
    // The disk is full only within this block. The right code fails here, and the gold must still
    // be 5, so a failed import leaves the old save in place.
    const FullDisk full;
    Import(code);
    Await("ImportProgress-Failed");
  }
  EXPECT_FALSE(TakeErrors().empty());
  EXPECT_EQ(Gold().Value(), 5);
  EXPECT_THAT(Ui.Read("ImportProgress-Failed"), testing::HasSubstr("Make some room"));
  Ui.Click("ImportProgress-Failed/closeButton");
  Step(1);

  // The same code works after both failures, even with words around it as in a shared message.
  Import("My code:\n" + code);
  Await("ImportProgress-Success");
  EXPECT_EQ(Gold().Value(), 77);
  EXPECT_THAT(log, testing::HasSubstr("Data successfully saved"));
  EXPECT_THAT(log, testing::Not(testing::HasSubstr(code)));  // whoever has the code can load the save
}

TEST_F(TransferWindows, ACopyOfALaterVersionIsRefusedWithBothVersions) {
  const std::string code = ExportHeroWithGold(77, "1.30.2");
  BootAs("1.24.0");
  Import(code);
  Await("ImportTooNew");
  EXPECT_FALSE(TakeErrors().empty());
  EXPECT_EQ(std::pair(Ui.Read("importingVersion"), Ui.Read("currentVersion")),
            (std::pair<std::string, std::string>("1.30.2", "1.24.0")));
  // The new hero has no gold, and none of the 77 may arrive from the refused copy.
  EXPECT_EQ(Gold().Value(), 0);
}

TEST_F(TransferWindows, ACodeThatIsCopiedWhileTheFieldIsActiveIsPastedToo) {
  const std::string codes[]{"6f0c1d5e-03ab-4c21-9b7d-000000000001", "6f0c1d5e-03ab-4c21-9b7d-000000000002",
                            "6f0c1d5e-03ab-4c21-9b7d-000000000003"};
  BootToMenu();
  WindowManager::OpenWindowAsync(WindowOf<Window_ImportProgress>).Detach();
  Await("ImportProgress/continue");
  Ui.Click("ImportProgress/continue");
  Step(0.5);
  Ui.Click("ImportProgress/importCode");
  // The click has made the field the current one. It keeps that state for the rest of the test,
  // which is the case in question.
  UiInputField& field = *UiInputField::Current();

  Facade::Host->Clipboard->SetText(codes[0]);
  // Losing and regaining the focus stands for a visit to another application where the code was
  // copied. The return alone has to paste it.
  Application::FocusChanged.Raise(false);
  Application::FocusChanged.Raise(true);
  EXPECT_EQ(field.Text(), codes[0]);
  // This time the focus doesn't change, so the next click on the field has to notice the new code.
  Facade::Host->Clipboard->SetText(codes[1]);
  Step(0.5);
  Ui.Click("ImportProgress/importCode");
  EXPECT_EQ(field.Text(), codes[1]);

  field.Press(FieldKey::Backspace);  // a click to correct the code doesn't undo the change
  Step(0.5);
  Ui.Click("ImportProgress/importCode");
  EXPECT_NE(field.Text(), codes[1]);
  Facade::Host->Clipboard->SetText(codes[2]);
  InputDevice& keyboard = Input::Connect({.Kind = DeviceKind::Keyboard, .Name = "Keyboard"});
  // Both keys go down and up again before a single Step. The paste must be recognised from the
  // order of the events, as neither key is held at the end of the frame.
  for (float down : {1.f, 0.f})  // all keys in one frame
    for (Key key : {Key::LeftCtrl, Key::V}) Input::Queue(keyboard, key, down);
  Step();
  EXPECT_EQ(field.Text(), codes[2]);
  Input::Disconnect(keyboard);
  Step();
}

TEST(ImportCode, OnlyASingleCodeIsPasted) {
  const std::string one = "6f0c1d5e-03ab-4c21-9b7d-0123456789ef", other = "7f0c1d5e-03ab-4c21-9b7d-0123456789ef";
  const std::string zero = Guid().ToString();
  // The same code twice is still a single code, while two different ones leave open which is
  // meant. A letter or digit directly beside a code makes it part of something longer, so nothing
  // is found.
  const std::pair<std::string, bool> texts[]{{one + " " + one, true},
                                             {zero + " " + one, true},
                                             {one + " " + zero, false},
                                             {one + " " + other, false},
                                             {"a" + one, false},
                                             {one + "0", false},
                                             {"", false}};
  for (auto& [text, found] : texts)
    EXPECT_EQ(ImportCodeClipboardPaste::TryFindSingleGuid(text), found ? Guid::Parse(one) : std::nullopt) << text;
}
}  // namespace
