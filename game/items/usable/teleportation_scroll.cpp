/*
 * Rolls the given chance and, on success, hands out the first scroll in the catalogue.
 */
#include "game/items/usable/teleportation_scroll.hpp"

#include "game/items/drops/bonus_drops.hpp"

REGISTER_TYPE(TeleportationScroll);

Ptr<TeleportationScroll> TeleportationScroll::TryDrop(float chance, RandomStream* rnd) {
  if (!ProbabilitiesUtils::DoExperiment(chance, rnd)) return nullptr;
  const auto scrolls = BonusDrops::All<TeleportationScroll>();
  // An empty catalogue gives null even after a successful roll.
  return scrolls.empty() ? nullptr : scrolls.front();
}
