// What chests and kills leave by a small chance beside their loot: seals, hammers, schemas and purses.
#pragma once
#include <optional>
#include <vector>

#include "game/core/random_picks.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/services/facade.hpp"

enum class AdditionalDropType { Chest, Enemy };

// The steps from which each kind puts its own rule together. Saves hold seeds, so a kind keeps its order of draws.
namespace BonusDrops {
struct Chances {
  float Chest = 0.01f, Enemy = 0.0025f;
  constexpr float From(AdditionalDropType source) const { return source == AdditionalDropType::Chest ? Chest : Enemy; }
};

template <class T> std::vector<Ptr<T>> All() {  // in the order of the catalogue
  std::vector<Ptr<T>> all;
  for (auto& item : Facade::Items)
    if (auto one = item.As<T>()) all.push_back(one);
  return all;
}

bool DropsAt(const ItemData& item, std::optional<int> playerLevel);  // without a level, at that of the hero

template <class T> std::vector<Ptr<T>> AllAt(std::optional<int> playerLevel) {
  auto all = All<T>();
  std::erase_if(all, [&](const Ptr<T>& item) { return !DropsAt(*item, playerLevel); });
  return all;
}

template <class T> Ptr<T> ByWeight(const std::vector<Ptr<T>>& items, RandomStream* rnd) {
  auto weightOf = [](const Ptr<T>& item) { return item->DropProbability(); };
  return RandomOrDefault(items, weightOf, rnd);
}

Task<Ref<InteractablePickUp>> Throw(Ptr<ItemData> item, Vec3 position, Ref<Scene> scene);  // none for no item
}  // namespace BonusDrops
