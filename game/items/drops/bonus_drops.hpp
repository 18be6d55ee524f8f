// What chests may give besides their loot: seals, hammers, schemas, purses and scrolls. Kills have a small chance of a
// seal, too.
#pragma once
#include <optional>
#include <vector>

#include "game/core/random_picks.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/services/facade.hpp"

enum class AdditionalDropType { Chest, Enemy };

// The steps from which each kind of bonus drop builds its own rule. Saves hold seeds, so a rule must keep its order of
// random draws.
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

bool DropsAt(const ItemData& item, std::optional<int> playerLevel);  // nullopt: the hero's level

template <class T> std::vector<Ptr<T>> AllAt(std::optional<int> playerLevel) {
  auto all = All<T>();
  std::erase_if(all, [&](const Ptr<T>& item) { return !DropsAt(*item, playerLevel); });
  return all;
}

template <class T> Ptr<T> ByWeight(const std::vector<Ptr<T>>& items, RandomStream* rnd) {
  auto weightOf = [](const Ptr<T>& item) { return item->DropProbability(); };
  return RandomOrDefault(items, weightOf, rnd);
}

Task<Ref<InteractablePickUp>> Throw(Ptr<ItemData> item, Vec3 position, Ref<Scene> scene);  // null if `item` is
}  // namespace BonusDrops
