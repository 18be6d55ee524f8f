// Shuts the gates behind the hero when he comes in. They stay shut for as long as this arena lasts.
#include "engine/data/types.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/world/gates/auto_controlled_gates.hpp"

class ArenaEntrance : public Component {
 public:
  void OnFirstFrame() override { _lock->Activator.Activated.Add(this, &ArenaEntrance::Shut); }
  void Describe(Fields& f) override {
    f("lock", _lock, Fill::Required);
    f("gates", _gates, Fill::Self);
  }

 private:
  void Shut() {
    if (!std::exchange(_isShut, true)) _gates->Close();
  }

  Ref<GenericPlayerTrigger> _lock;
  Ref<AutoControlledGates> _gates;
  bool _isShut = false;
};
REGISTER_TYPE(ArenaEntrance);
