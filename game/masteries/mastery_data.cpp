#include "game/masteries/mastery_data.hpp"

#include "engine/core/enum_names.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(MasteryData);

Mastery& MasteryData::StoreOf(MasteryTree tree) {
  return Facade::Storage->CurrentCharacterStorage().Progress.Player.Masteries[EnumName(tree)];
}

void MasteryData::Describe(Fields& f) {
  f("uiMasteryTreeTemplate", UiMasteryTreeTemplate);
  f("icon", Icon);
}
