// A gush of blood from a wound.
#pragma once
#include "engine/assets/template.hpp"

class CharacterBase;

namespace BloodSpurt {
// Plays the effect where the victim stands. Victims with an effect of their own show that instead, at the wound and
// along `way`. Does nothing if `effect` is null.
void Play(Ref<Template> effect, const CharacterBase& victim, Vec3 wound, Vec3 way, double lifetime);
}  // namespace BloodSpurt
