// A heavy blow that meets one enemy and nobody else: for moves that two play together.
#pragma once
#include "engine/core/tags.hpp"

class AI;
class MeleeWeapon;

namespace PreciseBlow {
void Strike(MeleeWeapon& weapon, const AI& victim, float damageScale, Tags hitData);  // nothing without a body to hit
}
