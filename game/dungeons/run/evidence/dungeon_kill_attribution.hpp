// Who has killed an enemy, and what has hurt the hero. The hit's tags, damager and owner decide that. If its cause is
// gone by then, recent_hits.hpp does.
#pragma once
#include <optional>

#include "game/combat/health/health_base.hpp"
#include "game/dungeons/logic/run/run_events.hpp"

class DungeonTrapMarker;

struct PlayerDamageSource {
  DamageSourceClass Class = DamageSourceClass::Other;
  bool ByEndChallenge = false;    // its trap belongs to the stage's last trial
  bool IsFall = false;            // into a deadly pit or deep water
  Ref<DungeonTrapMarker> Marker;  // of the trap, where one is known
  Ref<SceneObject> Root;          // who is behind the hit, unless a trap was found first
};

namespace DungeonKillAttribution {
struct Verdict {
  KillerClass Killer = KillerClass::Other;
  bool ByEndChallenge = false;
};

// What is known of any hit, even of one that hasn't landed yet.
struct Hit {
  const Tags& CustomData;
  Ref<SceneObject> Damager, Owner;

  Hit(const DamageTakenEventArgs& hit) : CustomData(hit.CustomData()), Damager(hit.Damager), Owner(hit.Owner) {}
  Hit(const DamageValidationEventArgs& hit) : CustomData(hit.CustomData), Damager(hit.Damager), Owner(hit.Owner) {}
};

std::optional<Verdict> ClassifyDirect(const Hit& hit);         // nullopt if the hit alone doesn't show it
Verdict ClassifyKiller(const DamageTakenEventArgs& fatalHit);  // by the hit, otherwise by recent_hits.hpp
bool IsPlayerHit(const Hit& hit);
bool IsTrapHit(const Hit& hit);

PlayerDamageSource ResolvePlayerDamage(const DamageTakenEventArgs& hit);
DungeonElement ElementOf(const DamageTakenEventArgs& hit);
}  // namespace DungeonKillAttribution
