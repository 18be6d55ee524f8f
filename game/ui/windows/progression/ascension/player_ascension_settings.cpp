#include "game/ui/windows/progression/ascension/player_ascension_settings.hpp"

#include "engine/data/types.hpp"
#include "game/core/stable_sort.hpp"
#include "game/items/definitions/item_data.hpp"

REGISTER_TYPE(PlayerAscensionSettings);

void PlayerAscensionSettings::Describe(Fields& f) {
  f("ascensionLevel", _ascensionLevel);
  f("goldPrice", _goldPrice);
  f("requiredResources", _requiredResources);
}

Ptr<PlayerAscensionSettings> PlayerAscensionSettings::ForNextAscension(
    std::span<const Ptr<PlayerAscensionSettings>> settings, int currentAscension) {
  std::vector steps(settings.begin(), settings.end());
  std::erase_if(steps, [](const auto& step) { return !step; });
  if (steps.empty()) return nullptr;
  StableSortBy(steps, [](const auto& step) { return step->AscensionLevel(); });
  return steps[size_t(std::clamp(currentAscension, 0, int(steps.size()) - 1))];
}

std::vector<Reward> PlayerAscensionSettings::RequiredItems() const {
  std::vector<Reward> items = _requiredResources;
  std::erase_if(items, [](const Reward& resource) { return !resource.Item; });
  return items;
}
