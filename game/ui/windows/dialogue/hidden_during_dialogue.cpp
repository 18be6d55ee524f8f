#include "game/services/facade.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

// Hides its object while the dialogue box is shown, since the box would partly cover it.
class HiddenDuringDialogue : public Component {
 public:
  void OnCreated() override {
    if (!Facade::DialogueOverlay) return;
    DialogueOverlay& box = *Facade::DialogueOverlay;
    box.ShownChanged.Add(this, &HiddenDuringDialogue::Yield);
    Yield(box.IsShown());
  }

 private:
  void Yield(bool isBoxShown) { Object().SetActive(!isBoxShown); }
};
REGISTER_TYPE(HiddenDuringDialogue);
