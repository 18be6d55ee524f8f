/*
 * Keeps loot that lies on the ground in the hero's save as text: one key holds both the item and
 * the place. Claim writes such a key and grants it, while LayOutNear looks through the saved keys
 * once a second and drops the waiting ones near the hero. What Claim formats, ReadFallen has to be
 * able to parse, so both must change together.
 */
#include "game/items/drops/fallen_loot.hpp"

#include <cstdio>

#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr std::string_view FallenKey = "fallen/";
constexpr float PerMetre = 10;  // places are kept in whole decimetres

struct Fallen {
  LootClaim Claim;
  Vec3 Place;
};

// The number that Claim may add at the end is not parsed, but stays in the key of the claim, which
// keeps equal pieces apart. A key whose item isn't found gives a claim without an item, which
// WaitingNear skips.
std::optional<Fallen> ReadFallen(std::string_view key) {
  if (!key.starts_with(FallenKey)) return std::nullopt;
  Fallen fallen{.Claim{.Key = std::string(key)}};
  // Room for the 36 characters of a GUID and the closing zero; the width in the format must fit
  // this.
  char item[37];
  int x = 0, y = 0, z = 0;
  if (std::sscanf(fallen.Claim.Key.c_str(), "fallen/%36[^/]/%d/%d/%d", item, &x, &y, &z) != 4) return std::nullopt;
  if (const auto guid = Guid::Parse(item)) fallen.Claim.Item = Facade::TryGetItem(*guid);
  // A height of 12.34 was saved as 123 and comes back as 12.3.
  fallen.Place = Vec3{float(x), float(y), float(z)} / PerMetre;
  return fallen;
}

// By its distance on the map: what a flying one left may lie far below.
std::vector<Fallen> WaitingNear(Vec3 hero) {
  constexpr float Near = 25;
  std::vector<Fallen> waiting;
  for (auto& state : Facade::Storage->CurrentCharacterStorage().Progress.ObjectStates.Items())
    if (auto fallen = ReadFallen(state.Key()); fallen && fallen->Claim.Item && fallen->Claim.IsWaiting()) {
      const Vec3 way = fallen->Place - hero;
      if (Length(Vec3{way.X, 0, way.Z}) < Near) waiting.push_back(std::move(*fallen));
    }
  return waiting;
}
}  // namespace

// A stage is never the same place twice, so what falls in a dungeon waits at its door.
LootClaim FallenLoot::Claim(Ptr<ItemData> item, Vec3 place) {
  const LastDungeonEntrance& door = Facade::Storage->CurrentCharacterStorage().Progress.LastDungeonEntrance;
  if (Facade::InDungeon() && door.IsValid) place = door.Position.Value() + Vec3::Up;
  const std::string spot =
      fmt::format("{}{}/{}/{}/{}", FallenKey, item->Guid().ToString(), RoundToInt(place.X * PerMetre),
                  RoundToInt(place.Y * PerMetre), RoundToInt(place.Z * PerMetre));
  LootClaim claim{item, spot};
  // The first piece has the bare spot as its key, the next ones get /2, /3 and so on.
  for (int number = 2; claim.IsGranted(); ++number) claim.Key = fmt::format("{}/{}", spot, number);  // equal pieces
  claim.Grant();
  return claim;
}

Task<> FallenLoot::LayOutNear(Ref<Player> hero) {
  while (true) {
    co_await Wait::Seconds(1, hero);
    if (Facade::InDungeon()) continue;
    // Nothing here remembers what has been laid out already; that rests on IsWaiting alone. The
    // list is a copy, so the states may change during the waits.
    for (auto& [claim, place] : WaitingNear(hero->Tf().Position())) {
      claim.BroughtBy(*hero);
      const auto pickUp = co_await LootClaim::Drop(claim, place, hero->Object().InScene(), Fall::Silent);
      pickUp->WithSource(ItemSource::Enemy, "");
    }
  }
}
