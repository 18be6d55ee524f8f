#include "game/services/facade.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

// What the dialogue box would half cover goes while somebody speaks.
class HiddenDuringDialogue : public Component {
 public:
  void OnCreated() override {
    if (!Facade::DialogueOverlay) return;
    ActivationStack& box = Facade::DialogueOverlay->Activator;
    box.StateChanged.Add(this, &HiddenDuringDialogue::Yield);
    Yield(box.IsActive());
  }

 private:
  void Yield(bool isSomebodyTalking) { Object().SetActive(!isSomebodyTalking); }
};
REGISTER_TYPE(HiddenDuringDialogue);
