#include "game/services/facade.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

// What the dialogue box would half cover goes while somebody speaks.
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
