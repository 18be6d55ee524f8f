#include "game/ui/windows/progression/transfer/window_import_progress.hpp"

#include "engine/core/application.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_input_field.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/app/gameplay/game_exit.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/save/slots/transfer/cloud_storage_migrator.hpp"
#include "game/save/slots/transfer/migration_store.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/devices/input_device_change_handler.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/progression/transfer/import_code_clipboard_paste.hpp"

REGISTER_TYPE(Window_ImportProgress);
REGISTER_TYPE(Window_ImportProgressFailedAppVersion);

namespace {
constexpr size_t CodeLength = 36;

Task<> WhenOver(Task<> work) {
  try {
    co_await work;
  } catch (const std::exception&) {}  // the other code that awaits it handles the error
}

Task<> BehindLoadingScreen(Task<> work, std::string name) {
  Facade::LoadingScreen->Observe(WhenOver(work), std::move(name));
  return work;
}

// This has no owner: the window is destroyed with its scene, and the result is shown in the menu.
Task<> ImportAndReturnToMenu(Guid code) {
  co_await BehindLoadingScreen(WorldStreamer::LeaveFor("EmptyScene"), "preparing for importing storage");
  co_await Wait::NextFrame(Facade::CloudStorageMigrator);
  Facade::DungeonMode->Abandon();  // otherwise the old hero's run would end as the new hero's

  auto outcome = WindowHandlers::ImportProgressSuccess;
  std::optional<LowerAppVersionImportException> tooNew;
  try {
    Task<> import = Facade::CloudStorageMigrator->ImportIntoStorage(Facade::Storage, Facade::StorageFacade, code);
    co_await BehindLoadingScreen(std::move(import), "importing storage");
    Log::Info("Import finished");
  } catch (const std::exception& error) {
    if (auto* refusal = dynamic_cast<const LowerAppVersionImportException*>(&error)) tooNew = *refusal;
    const bool isDiskFull = dynamic_cast<const NoRoomForImportException*>(&error);
    outcome = isDiskFull ? WindowHandlers::ImportProgressFailedNoRoom : WindowHandlers::ImportProgressFailed;
    Log::Info("Import failed");
    Log::Exception(error);
  }

  co_await Wait::NextFrame(Facade::CloudStorageMigrator);
  co_await BehindLoadingScreen(WorldStreamer::LeaveFor("Menu"), std::string(GameExit::ExitToMenuLoadingName));
  co_await Wait::Until(Facade::CloudStorageMigrator, [] { return Facade::LoadingScreen->IsFullHided(); });
  if (tooNew) {
    const auto window = co_await WindowManager::OpenWindowAsync(WindowHandlers::ImportProgressFailedLowerAppVersion);
    window->Initialize(*tooNew);
  } else {
    co_await WindowManager::OpenWindowAsync(outcome);
  }
}

// Highlights major and minor, since only they decide whether an import is allowed. Returns nullopt if the text isn't a
// version.
std::optional<std::string> VersionInColor(const std::string& version, std::string_view color) {
  int major = 0, minor = 0, build = 0;
  if (std::sscanf(version.c_str(), "%9d.%9d.%9d", &major, &minor, &build) < 2) return std::nullopt;
  return fmt::format("<b><size=120%><color={}>{}.{}</color></size></b>.{}", color, major, minor, build);
}
}  // namespace

void Window_ImportProgress::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("info", _info, Fill::Required);
  f("importing", _importing, Fill::Required);
  f("continue", _continue, Fill::Required);
  f("import", _import, Fill::Required);
  f("importCode", _importCode, Fill::Required);
  f("wrongCodeFormat", _wrongCodeFormat, Fill::Required);
}

void Window_ImportProgress::OnCreated() {
  KorvaneWindow::OnCreated();
  _info->SetActive(true);
  _importing->SetActive(false);
  CheckCode({});
  _importCode->Object().Add<ImportCodeClipboardPaste>();
  _importCode->Filter = [](char32_t letter) { return letter == '-' || (letter < 128 && std::isxdigit(int(letter))); };
  _importCode->Changed.Add(this, &Window_ImportProgress::CheckCode);
  _importCode->Submitted.Add(this, [this](const std::string&) {
    if (_import->Object().ActiveSelf()) WindowFocus::Offer(&_import->Object());
  });
  _continue->Clicked.Add(this, [this] {
    _info->SetActive(false);
    _importing->SetActive(true);
    // Without the focus, the player's first letters would count as keys of the game. On a touch screen the field would
    // open a keyboard, which covers the window.
    if (InputDeviceChangeHandler::CurrentInputType() == InputDeviceChangeHandler::DebugInputType::MouseAndKeyboard)
      _importCode->Focus();
  });
  _import->Clicked.Add(this, &Window_ImportProgress::Import);
}

void Window_ImportProgress::CheckCode(const std::string& text) {
  const bool isWhole = text.size() >= CodeLength, isCode = Guid::Parse(text).has_value();
  _wrongCodeFormat->SetActive(isWhole && !isCode);
  _import->Object().SetActive(isWhole && isCode);
}

void Window_ImportProgress::Import() {
  const std::optional<Guid> code = Guid::Parse(_importCode->Text());
  _wrongCodeFormat->SetActive(!code);
  _import->Object().SetActive(false);  // also prevents a second press while the scene unloads
  if (code) ImportAndReturnToMenu(*code).Detach();
}

void Window_ImportProgressFailedAppVersion::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("importingVersion", _importingVersion, Fill::Required);
  f("currentVersion", _currentVersion, Fill::Required);
}

void Window_ImportProgressFailedAppVersion::Initialize(const LowerAppVersionImportException& exception) {
  const std::string theirs = exception.ImportingAppVersion.value_or("");
  const auto importing = VersionInColor(theirs, "green"), current = VersionInColor(Application::Version, "red");
  const bool areVersions = importing && current;
  if (!areVersions) Log::Error(this, "\"{}\" and \"{}\" can't both be read as versions", theirs, Application::Version);
  _importingVersion->SetText(areVersions ? *importing : theirs);
  _currentVersion->SetText(areVersions ? *current : Application::Version);
}
