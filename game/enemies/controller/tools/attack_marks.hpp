// What an attack leaves on the ground for a while: the marker that warns of it, and its effects.
#pragma once
#include "engine/assets/template.hpp"

namespace AttackMarks {
// An unturned copy that is destroyed after so many seconds. None without a template.
Ref<SceneObject> Show(const Ptr<Template>& effect, Vec3 position, double seconds);

// The same, unless the player has switched such markers off: those of common enemies, or those of large ones.
enum class Of { Mages, Bosses };
Ref<SceneObject> Warn(Of whose, const Ptr<Template>& marker, Vec3 position, double seconds);
const std::vector<Ref<SceneObject>>& Warnings();  // those that the player sees now; its radius is the scale of each
}  // namespace AttackMarks
