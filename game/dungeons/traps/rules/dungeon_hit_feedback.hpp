// Sparks and sounds where a trap hits. The effects are used again and again, so a rain of blows costs little.
#pragma once
#include <string>

#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class IWeaponElementalDamage;

namespace DungeonHitFeedback {
inline constexpr double Lifetime = 3;             // of an effect, in seconds
inline constexpr size_t MaxPooledPerAddress = 6;  // limit of idle effects, and also of those being loaded

void Play(Ref<const IWeaponElementalDamage> source, Vec3 position);                      // effects of its element
void Play(const std::string& vfxAddress, const std::string& sfxAddress, Vec3 position);  // either may be empty
void Tick();  // puts effects away after their Lifetime
}  // namespace DungeonHitFeedback
