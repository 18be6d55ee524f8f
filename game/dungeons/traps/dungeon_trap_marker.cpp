/*
 * Ties objects and plates to a trap, and gives that trap its identity and metadata. Pressed plates
 * are reported to DungeonRunEvents during a run, Behind climbs from an object to its marker, and
 * Guid is computed from place and kind instead of being stored. AddTo writes the block's trap
 * entry.
 */
#include "game/dungeons/traps/dungeon_trap_marker.hpp"

#include <bit>

#include "game/combat/character/character_base.hpp"
#include "game/dungeons/hooks/dungeon_elements.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/logic/hash64.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/props/pressure_plate.hpp"
#include "game/quests/scripts/damage_trigger.hpp"

REGISTER_TYPE(DungeonTrapMarker);

Ref<DungeonTrapMarker> DungeonTrapMarker::Behind(const SceneObject& source, bool inactive) {
  for (const Transform* at = &source.Tf(); at; at = at->Parent()) {
    const SceneObject& object = at->Object();
    const auto marker = object.Find<DungeonTrapMarker>();
    // An inactive marker is passed over and the climb goes on, unless the caller accepts it. The
    // marker is tested before the character, so one on the character's own object still counts.
    if (marker && (inactive || object.ActiveInTree())) return marker;
    if (object.Find<CharacterBase>()) return nullptr;
  }
  return nullptr;
}

void DungeonTrapMarker::OnCreated() {
  for (auto plate : FindAllBelow<PressurePlate>(true))
    plate->Activated.Add(this, [this, plate] { OnPlateActivated(*plate); });
}

void DungeonTrapMarker::OnPlateActivated(const PressurePlate& plate) const {
  if (DungeonHooks::IsRunActive()) DungeonRunEvents::TrapTriggered(*this, plate.WasPressedByPlayer());
}

bool DungeonTrapMarker::IsEndChallenge() const {
  return _endChallenge || DungeonRunEvents::Layout().IsInEndBlock(Tf().Position());
}

Guid DungeonTrapMarker::Guid() const {
  // Whole millimetres absorb tiny float differences: 2.0004 m and 2 m both give 2000.
  auto millimetres = [](float metres) { return int(std::nearbyint(metres * 1000)); };  // rounds halves to even
  const Vec3 at = Tf().Position();
  const uint64_t place = Hash64::Of("trap", millimetres(at.X), millimetres(at.Y), millimetres(at.Z));
  const uint64_t placeAndKind = Hash64::Mix(place ^ uint64_t(_kind));
  // Reverses the bytes of each hash, so 0x0102030405060708 would become 0x0807060504030201.
  return BlockGuids::FromHashes(std::byteswap(place), std::byteswap(placeAndKind));
}

// Describes the trap in the metadata, unless another component of its object does.
void DungeonTrapMarker::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  // The marker is an IBakedPiece itself, so a count above 1 means that another piece, such as a
  // DungeonRoofFall, writes the entry.
  if (FindAll<IBakedPiece>().size() > 1) return;
  const auto trigger = FindBelow<DamageTrigger>(true);
  const bool hurts = trigger && !trigger->Damage().empty();
  block.Traps.push_back({.Kind = _kind,
                         .KeepChain = place.KeepChain,
                         .Element = hurts ? DungeonElements::Of(trigger->Damage().front().Type) : DungeonElement::None,
                         .HitsEnemies = hurts,
                         .PlateCount = int(FindAllBelow<PressurePlate>(true).size()),
                         .IsEndChallenge = _endChallenge});
}

void DungeonTrapMarker::Describe(Fields& f) {
  f("kind", _kind);
  f("endChallenge", _endChallenge);
}
