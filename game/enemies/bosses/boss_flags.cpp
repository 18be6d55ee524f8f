#include "game/enemies/bosses/boss_flags.hpp"

#include "engine/data/types.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

ObservableProperty<bool>& BossFlags::Flag(std::string_view event) const {
  ObjectStates<>& states = Facade::Storage->CurrentCharacterStorage().Progress.ObjectStates;
  return states[std::string_view(fmt::format("{}-{}", _boss.ToString(), event))].State;
}

void BossFlags::Describe(Fields& f) { f("guid", _boss, Fill::Required); }
