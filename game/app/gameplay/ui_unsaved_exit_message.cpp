// If saving fails, replaces the question whether to quit by a warning of what would be lost.
#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"

class UIUnsavedExitMessage : public Component {
 public:
  void OnEnabled() override {
    if (!Facade::StorageFacade->SharedStorage.LocalAutoSaver->KeepsChanges())
      _label->Subscribe(LocString("Master", "exit-game-unsaved"));
  }
  void Describe(Fields& f) override { f("label", _label, Fill::Self); }

 private:
  Ref<UILocalizedLabel> _label;
};
REGISTER_TYPE(UIUnsavedExitMessage);
