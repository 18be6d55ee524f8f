// A gush of blood from a wound.
#pragma once
#include "engine/assets/template.hpp"

class CharacterBase;

namespace BloodSpurt {
// The effect stands where the victim does. Those with blood of their own show that instead, at the wound and
// along `way`. Nothing without an effect.
void Play(Ref<Template> effect, const CharacterBase& victim, Vec3 wound, Vec3 way, double lifetime);
}  // namespace BloodSpurt
