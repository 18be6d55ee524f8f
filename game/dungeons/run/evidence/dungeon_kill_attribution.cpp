/*
 * Finds who is behind a hit, going from the surest evidence to the weakest. ClassifyDirect looks
 * at the tags, then at damager and owner, and last at the root of the hit. If that shows nothing,
 * ClassifyKiller falls back on the recent hits. ResolvePlayerDamage takes a similar path for the
 * hero, but also keeps the trap's marker and the root. The trap helpers serve both, so a change to
 * them affects kills and the hero's damage alike.
 */
#include "game/dungeons/run/evidence/dungeon_kill_attribution.hpp"

#include "game/combat/damage/damage_origin.hpp"
#include "game/combat/damage/out_of_bounds_tag.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/dungeons/hooks/dungeon_elements.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/evidence/recent_hits.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/world/triggers/kill_trigger.hpp"

namespace DungeonKillAttribution {
namespace {
struct TrapFound {
  Ref<DungeonTrapMarker> Marker;
  bool ByEndChallenge = false, IsFall = false;
};

// A projectile isn't part of its trap any more, but carries the trap's marker.
Ref<DungeonTrapMarker> MarkerOf(Ref<SceneObject> source) {
  if (!source) return nullptr;
  if (const auto shot = source->Find<Projectile>())
    if (auto* carried = shot->CustomDamageData.Get<DungeonTrapMarker>()) return carried;
  return DungeonTrapMarker::Behind(*source);
}

std::optional<TrapFound> TrapAmong(const Tags& tags) {
  if (auto* marker = tags.Get<DungeonTrapMarker>()) return TrapFound{marker, marker->IsEndChallenge()};
  const auto* pit = tags.Get<KillTrigger>();
  if (!pit) return std::nullopt;
  const auto marker = pit->FindAbove<DungeonTrapMarker>();
  // A pit may have no marker. Its position then decides whether it belongs to the last trial.
  const bool isInTrial =
      marker ? marker->IsEndChallenge() : DungeonRunEvents::Layout().IsInEndBlock(pit->Tf().Position());
  return TrapFound{marker, isInTrial, true};
}

std::optional<TrapFound> TrapBehind(const Hit& hit) {
  if (auto trap = TrapAmong(hit.CustomData)) return trap;
  // The damager is asked before the owner, so its marker wins if both have one.
  for (const auto& source : {hit.Damager, hit.Owner})
    if (const auto marker = MarkerOf(source)) return TrapFound{marker, marker->IsEndChallenge()};
  return std::nullopt;
}

// An object that is no character counts as the hero's.
bool IsPlayerSide(const SceneObject& root) {
  if (Facade::Player && root.Tf().IsUnder(Facade::Player->Tf())) return true;
  if (const auto side = root.Find<IFactionProvider>()) return side->Faction() == Faction::Humans;
  return !root.Find<CharacterBase>();
}

std::optional<Verdict> ClassifyRoot(Ref<SceneObject> root) {
  if (!root) return std::nullopt;
  // A root with a trap marker has to be caught first, since IsPlayerSide would count an object
  // that is no character as the hero's.
  if (const auto marker = MarkerOf(root)) return Verdict{KillerClass::Trap, marker->IsEndChallenge()};
  return Verdict{IsPlayerSide(*root) ? KillerClass::Player : KillerClass::Other};
}

bool IsKilledBy(const Hit& hit, KillerClass killer) {
  const auto verdict = ClassifyDirect(hit);
  return verdict && verdict->Killer == killer;
}

bool IsEnemy(Ref<SceneObject> source) { return source && source->FindAbove<AI>(); }
}  // namespace

std::optional<Verdict> ClassifyDirect(const Hit& hit) {
  // Comes first, so that no other tag and no owner can turn such a death into a trap's or the
  // hero's kill.
  if (hit.CustomData.Has<OutOfBoundsTag>()) return Verdict{KillerClass::Other};
  // A recorded cause overrules damager and owner. If its root is gone, the answer is nullopt and
  // not a guess from the other fields.
  if (const auto* cause = hit.CustomData.Get<DamageCause>()) return ClassifyRoot(cause->Root);
  if (const auto trap = TrapBehind(hit)) return Verdict{KillerClass::Trap, trap->ByEndChallenge};
  return ClassifyRoot(DamageOrigin::RootOf(hit.Owner ? hit.Owner : hit.Damager));
}

bool IsPlayerHit(const Hit& hit) { return IsKilledBy(hit, KillerClass::Player); }
bool IsTrapHit(const Hit& hit) { return IsKilledBy(hit, KillerClass::Trap); }

Verdict ClassifyKiller(const DamageTakenEventArgs& fatalHit) {
  if (const auto verdict = ClassifyDirect(fatalHit)) return *verdict;
  const auto trap = DungeonRunEvents::WasRecentlyHitByTrap(fatalHit.Sender);
  const auto player = DungeonRunEvents::WasRecentlyHitByPlayer(fatalHit.Sender);
  // The later hit wins, and a tie goes to the trap. If the trap hit at 100 s, a hit by the hero at
  // 104 s makes it his kill, but one at 97 s leaves it to the trap.
  if (trap && (!player || player->Time <= trap->Time)) return {KillerClass::Trap, trap->ByEndChallenge};
  return {player ? KillerClass::Player : KillerClass::Other};
}

PlayerDamageSource ResolvePlayerDamage(const DamageTakenEventArgs& hit) {
  if (const auto trap = TrapBehind(hit))
    return {DamageSourceClass::Trap, trap->ByEndChallenge, trap->IsFall, trap->Marker, nullptr};

  const Ref<SceneObject> origin = DamageOrigin::RootOf(hit);
  if (const auto marker = MarkerOf(origin))
    return {DamageSourceClass::Trap, marker->IsEndChallenge(), false, marker, origin};
  if (IsEnemy(origin) || IsEnemy(hit.Owner) || IsEnemy(hit.Damager))
    return {.Class = DamageSourceClass::Enemy, .Root = origin};

  const auto recentTrap = DungeonRunEvents::WasRecentlyHitByTrap(hit.Sender);
  // Only a hit with neither damager nor owner is blamed on a recent trap. A known source that is
  // no enemy stays Other.
  if (!hit.Damager && !hit.Owner && recentTrap)
    return {.Class = DamageSourceClass::Trap, .ByEndChallenge = recentTrap->ByEndChallenge, .Root = origin};
  return {.Class = DamageSourceClass::Other, .Root = origin};
}

DungeonElement ElementOf(const DamageTakenEventArgs& hit) {
  const auto* type = hit.CustomData().Get<DamageType>();
  return type ? DungeonElements::Of(*type) : DungeonElement::None;
}
}  // namespace DungeonKillAttribution
