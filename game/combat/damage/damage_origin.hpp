// Who is really behind some damage: the archer, not the splinter of his arrow.
#pragma once
#include <initializer_list>

#include "game/combat/damage/hit_tags.hpp"

class ADot;

namespace DamageOrigin {
inline constexpr int MaxHops = 8;  // steps from projectiles to their owners

// Returns the object of the character that the source belongs to. If there is none, returns what shot the source, or
// the source itself. Null if the source is destroyed.
Ref<SceneObject> RootOf(Ref<SceneObject> source);
Ref<SceneObject> RootOf(const IDamager* damager);
Ref<SceneObject> RootOf(const DamageTakenEventArgs& args);

DamageCause CauseOf(const IDamager* damager);
DamageCause CauseOf(std::initializer_list<const ADot*> statuses);  // that of the first status whose cause still exists
}  // namespace DamageOrigin
