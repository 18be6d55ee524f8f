// Short reactions of two elements that meet on the same body. They do nothing unless both statuses run.
#pragma once
#include <optional>

#include "game/combat/over_time/dot.hpp"

namespace Reactions {
struct UsedUp {
  float Duration;         // sum of the remaining times of both
  float DamagePerSecond;  // of the first status, or its ImposeDamage if it has no duration
  DamageCause Cause;

  float Damage() const { return DamagePerSecond * Duration; }
};
std::optional<UsedUp> UseUp(ADot& first, ADot& second);  // stops both; nullopt if one of them doesn't run

// Ends both statuses and deals UsedUp::Damage() in a single hit. Returns false if there is no reaction.
bool TryShock(SceneObject& body, ADot& electriciable, ADot& wet);

// The wind blows the other element out of the body: a blast hurts the victim and his allies, and then the victim takes
// three more quick hits.
void TryBurnOut(SceneObject& body, ADot& flammable, ADot& windable);
void TryFrostbite(SceneObject& body, ADot& freezable, ADot& windable);

Task<> SpawnSteamFx(Ref<SceneObject> body);  // of a fire that was put out
}  // namespace Reactions
