// The three buttons that export, import and delete all progress.
#include "engine/data/types.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/save/slots/slot_deletion.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/progression/delete_confirmations.hpp"

// Declarations are enough, since both classes serve only as template arguments of WindowOf.
class Window_ExportProgress;
class Window_ImportProgress;

// The task has no owner, since the window that starts it is destroyed with its scene. The game restarts even if a step
// fails: otherwise the player would be left in an empty scene.
static Task<> DeleteAllProgress(Ref<StorageFacade> slots) {
  // Switched off before anything is deleted, so that the savers don't upload a half-deleted state.
  // Nothing here switches them on again, as the restart follows.
  for (auto saver : slots->CloudAutoSavers) saver->SetEnabled(false);
  try {
    // The deletion waits until the game has left for the empty scene, because objects of the old
    // scene could still be using the storage.
    co_await WorldStreamer::LeaveFor("EmptyScene");
    co_await DeleteAllSlots(slots, Facade::Storage);
  } catch (const std::exception& error) { Log::Exception(error); }
  Log::Info("Restarting after the deletion of all progress");
  Facade::Host->Restart->Restart();
}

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
  // Asks three questions in a row, each opened only after the one before was answered. A refusal
  // at any of them ends the coroutine with nothing deleted.
  Task<> Delete() {
    _window->InteractionsBlocker().Activate("deleting-game");
    // Lifts the block on every way out: a refusal, an exception or the start of the deletion. The
    // window is tested because it may have been destroyed while a question was open.
    Finally unblock{[this] {
      if (_window) _window->InteractionsBlocker().TryDeactivate("deleting-game");
    }};
    for (auto question : {WindowHandlers::DeleteProgressConfirmation1, WindowHandlers::DeleteProgressConfirmation2,
                          WindowHandlers::DeleteProgressConfirmation3}) {
      const auto window = co_await WindowManager::OpenWindowAsync(question);
      if (!co_await window->WaitForResult()) co_return;
    }
    // Handed to the loading screen and not awaited, so this coroutine ends here and lifts its
    // block while the deletion goes on.
    Facade::LoadingScreen->Observe(DeleteAllProgress(Facade::StorageFacade), "deleting all progress");
  }

  Ref<KorvaneWindow> _window;
  Ref<UiButton> _export, _import, _delete;
};
REGISTER_TYPE(UIManageSaves);
