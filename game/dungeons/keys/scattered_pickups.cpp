/*
 * Lays the planned pickups in their rooms and tells listeners when a run begins or ends. Spawn
 * starts Lay, which waits for the room and the template, then binds the pickup to its spot or
 * destroys it.
 */
#include "game/dungeons/keys/scattered_pickups.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/start_up.hpp"
#include "engine/navigation/nav.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"
#include "game/dungeons/keys/dungeon_fragments.hpp"
#include "game/dungeons/keys/dungeon_key_pickup.hpp"
#include "game/dungeons/keys/dungeon_keys.hpp"

namespace {
void TellAll() {
  DungeonKeys::Changed.RaiseGuarded();
  DungeonFragments::Changed.RaiseGuarded();
}

// Looks for ground within 1.5 m of a place 1.4 m ahead. Ground 1.2 m above or below the anchor is
// refused, as it may be another level, and the place itself is used.
Vec3 GroundBefore(const Transform& anchor) {
  constexpr float PickupDistance = 1.4f, Reach = 1.5f, MostHeight = 1;
  const Vec3 place = anchor.Position() + anchor.Forward() * PickupDistance;
  const auto ground = Nav::Nearest(place, Reach, DungeonNavAreas::Ground());
  return ground && std::abs(ground->Y - anchor.Position().Y) < MostHeight ? *ground : place;
}

Task<> Lay(Ref<Transform> anchor, std::string address, KeySpot spot, Callback<bool(KeySpot)> isTaken) {
  co_await RoomAwakes(*anchor);
  const Ref<SceneObject> made = co_await Assets::Spawn(address, Place::At(GroundBefore(*anchor), {}, anchor.Get()));
  if (!made) co_return;  // its room was unloaded
  // Asked again here, because the spot may have been emptied during the two waits.
  if (isTaken(spot))
    made->Destroy();
  else
    made->Find<DungeonKeyPickup>()->Bind(std::move(spot));
}
}  // namespace

START_UP(ResetStatics, [] {
  DungeonKeys::Changed.Clear();
  DungeonFragments::Changed.Clear();
});
START_UP(BeforeFirstScene, [] {
  DungeonHooks::RunStarted.Add([](DungeonLevelStageSettings&) { TellAll(); });
  DungeonHooks::RunEnded.Add([](Ref<DungeonLevelStageSettings>, RunEndReason) { TellAll(); });
});

void DungeonScatteredPickups::Spawn(Transform& anchor, std::string_view address, KeySpot spot,
                                    Callback<bool(KeySpot)> isTaken) {
  // The address is copied, since the task outlives the caller's view of it.
  if (DungeonHooks::IsDungeonMode()) Lay(&anchor, std::string(address), std::move(spot), isTaken).Detach();
}
