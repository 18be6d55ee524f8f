// What happens when two elements meet on one body, and is over in a moment. Each does nothing unless both statuses run.
#pragma once
#include <optional>

#include "game/combat/over_time/dot.hpp"

namespace Reactions {
struct UsedUp {
  float Duration;         // what was left of the two together
  float DamagePerSecond;  // of the first
  DamageCause Cause;

  float Damage() const { return DamagePerSecond * Duration; }
};
std::optional<UsedUp> UseUp(ADot& first, ADot& second);  // stops both, if both run

// One hit for the rest of both. The answer says whether it comes.
bool TryShock(SceneObject& body, ADot& electriciable, ADot& wet);

// The wind blows the other element out of the body: a blast among his own side, and three quick hits on himself.
void TryBurnOut(SceneObject& body, ADot& flammable, ADot& windable);
void TryFrostbite(SceneObject& body, ADot& freezable, ADot& windable);

Task<> SpawnSteamFx(Ref<SceneObject> body);  // of a fire that was put out
}  // namespace Reactions
