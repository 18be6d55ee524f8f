#include "game/masteries/mastery_data.hpp"

#include "engine/core/enum_names.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(MasteryData);

Mastery& MasteryData::StoreOf(MasteryTree tree) {
  return Facade::Storage->CurrentCharacterStorage().Progress.Player.Masteries[EnumName(tree)];
}

std::vector<Ptr<MasteryData>> MasteryData::Followed() {
  std::vector<Ptr<MasteryData>> followed;
  for (const auto& tree : Facade::Masteries)
    if (tree->IsActive()) followed.push_back(tree);
  const std::string last = MasteryPoints::OfHero().LastMasteryOpened;
  std::ranges::stable_partition(followed, [&](const auto& tree) { return tree->StoreMastery().Key() == last; });
  return followed;
}

void MasteryData::Describe(Fields& f) {
  f("uiMasteryTreeTemplate", UiMasteryTreeTemplate);
  f("icon", Icon);
}
