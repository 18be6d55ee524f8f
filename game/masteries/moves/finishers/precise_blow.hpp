// A heavy blow that hits one enemy and nobody else: for finishers.
#pragma once
#include "engine/core/tags.hpp"

class AI;
class MeleeWeapon;

namespace PreciseBlow {
// Does nothing if the victim has no CharacterController.
void Strike(MeleeWeapon& weapon, const AI& victim, float damageScale, Tags hitData);
}  // namespace PreciseBlow
