#include "game/world/triggers/object_state_trigger.hpp"

#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/world/saved_state.hpp"

REGISTER_TYPE(ObjectStateTrigger);

ObservableProperty<bool>& ObjectStateTrigger::State() const { return SavedStateOf(_guid, _persistent).State; }

void ObjectStateTrigger::OnFirstFrame() {
  _trigger->Activator.Activated.Add(this, [this] { State() = true; });
}

void ObjectStateTrigger::Describe(Fields& f) {
  f("trigger", _trigger, Fill::Self);
  f("guid", _guid, Fill::Required);
  f("persistent", _persistent);
}
