/*
 * Turns the hit that killed the hero into a cause, a killer and a block for the reports.
 * DungeonKillAttribution finds the source of the damage, from which CauseOf and KillerOf take
 * their texts, while RoomOf looks for the room at the place of death.
 */
#include "game/dungeons/analytics/hero_death.hpp"

#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/dungeons/analytics/reported_stage.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/evidence/dungeon_kill_attribution.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"

// A fall is checked first, so it is reported as one whatever class its source has.
static std::string CauseOf(const PlayerDamageSource& source) {
  if (source.IsFall) return "fall";
  switch (source.Class) {
    case DamageSourceClass::Enemy: return "enemy";
    case DamageSourceClass::Trap: return "trap";
    default: return "other";
  }
}

// A trap's marker has precedence, even in a fall; a fall without one counts as a KillPit.
static std::string KillerOf(const PlayerDamageSource& source) {
  if (source.Marker) return std::string(EnumName(source.Marker->Kind()));
  if (source.IsFall) return std::string(EnumName(TrapKind::KillPit));
  return source.Root ? ReportNames::Clean(source.Root->Name) : "";
}

// A hero who has fallen into a pit may be below the boxes of its room.
static Ref<DungeonBlock> RoomOf(Vec3 place, bool isFall) {
  constexpr float PitMetres = 5;
  const DungeonRunLayout& rooms = DungeonRunEvents::Layout();
  const auto room = rooms.FindBlockAt(place);
  // A fallen hero found in no room is looked for again 5 higher: from a height of -3 the second
  // try is at 2.
  return room || !isFall ? room : rooms.FindBlockAt(place + Vec3::Up * PitMetres);
}

HeroDeath HeroDeath::Of(const DamageTakenEventArgs& hit, Vec3 place) {
  const auto source = DungeonKillAttribution::ResolvePlayerDamage(hit);
  const auto& blocks = DungeonBlock::Instances();
  const auto block = RoomOf(place, source.IsFall);
  return {.Cause = CauseOf(source),
          .Killer = FirebaseAnalyticsProvider::Clip(KillerOf(source)),
          .Block = block ? int(std::ranges::find(blocks, block) - blocks.begin()) : -1,
          .BlockName = FirebaseAnalyticsProvider::Clip(ReportNames::Of(block))};
}
