// The three buttons that export, import and delete all progress.
#include "engine/data/types.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/progression/delete_confirmations.hpp"

class Window_ExportProgress;
class Window_ImportProgress;

namespace {
// A step that fails is logged and the rest is done all the same: stopping halfway would leave the player in an empty
// scene, with nothing being saved.
Task<> LoggingFailure(Task<> step) {
  try {
    co_await step;
  } catch (const std::exception& error) { Log::Exception(error); }
}

// Has no owner: the window that asked goes with its scene.
Task<> DeleteAllProgress(Ref<StorageFacade> slots) {
  for (auto saver : slots->LocalAutoSavers) saver->IsEnabled = false;
  for (auto saver : slots->CloudAutoSavers) saver->SetEnabled(false);
  co_await LoggingFailure(WorldStreamer::LeaveFor("EmptyScene"));
  std::vector<Task<>> inTheCloud;
  for (auto saver : slots->CloudAutoSavers) inTheCloud.push_back(LoggingFailure(saver->DeleteSaves()));
  for (auto saver : slots->LocalAutoSavers) co_await LoggingFailure(saver->DeleteSaves());
  for (auto& deletion : inTheCloud) co_await deletion;
  Log::Info("Restarting after the deletion of all progress");
  Facade::Host->Restart->Restart();
}
}  // namespace

class UIManageSaves : public Component {
 public:
  void OnCreated() override {
    _export->Clicked.Add([] { WindowManager::OpenWindowAsync(WindowOf<Window_ExportProgress>).Detach(); });
    _import->Clicked.Add([] { WindowManager::OpenWindowAsync(WindowOf<Window_ImportProgress>).Detach(); });
    _delete->Clicked.Add(this, &UIManageSaves::Delete);
  }
  void Describe(Fields& f) override {
    f("window", _window, Fill::Parent);
    f("export", _export, Fill::Required);
    f("import", _import, Fill::Required);
    f("delete", _delete, Fill::Required);
  }

 private:
  Task<> Delete() {
    _window->InteractionsBlocker().Activate("deleting-game");
    Finally unblock{[this] {
      if (_window) _window->InteractionsBlocker().TryDeactivate("deleting-game");
    }};
    for (auto question : {WindowHandlers::DeleteProgressConfirmation1, WindowHandlers::DeleteProgressConfirmation2,
                          WindowHandlers::DeleteProgressConfirmation3}) {
      const auto window = co_await WindowManager::OpenWindowAsync(question);
      if (!co_await window->WaitForResult()) co_return;
    }
    co_await DeleteAllProgress(Facade::StorageFacade);
  }

  Ref<KorvaneWindow> _window;
  Ref<UiButton> _export, _import, _delete;
};
REGISTER_TYPE(UIManageSaves);
