// Who is really behind some damage: the archer, not the splinter of his arrow.
#pragma once
#include <initializer_list>

#include "game/combat/damage/hit_tags.hpp"

class ADot;

namespace DamageOrigin {
inline constexpr int MaxHops = 8;  // from projectiles to their owners

// The object of the character that the source belongs to, else the source itself; none if that has gone.
Ref<SceneObject> RootOf(Ref<SceneObject> source);
Ref<SceneObject> RootOf(const IDamager* damager);
Ref<SceneObject> RootOf(const DamageTakenEventArgs& args);

DamageCause CauseOf(const IDamager* damager);
DamageCause CauseOf(std::initializer_list<const ADot*> statuses);  // of the first whose cause still lives
}  // namespace DamageOrigin
