// What an attack leaves on the ground for a while: the marker that warns of it, and its effects.
#pragma once
#include "engine/assets/template.hpp"

namespace AttackMarks {
// Places an unrotated copy of the effect, and destroys it after this many seconds. Returns null if `effect` is null.
Ref<SceneObject> Show(const Ptr<Template>& effect, Vec3 position, double seconds);

// Like Show(), but does nothing and returns null if the player has switched such markers off. Mages means common
// enemies, Bosses means bosses and giants.
enum class Of { Mages, Bosses };
Ref<SceneObject> Warn(Of whose, const Ptr<Template>& marker, Vec3 position, double seconds);
const std::vector<Ref<SceneObject>>& Warnings();  // the current markers; null if destroyed; their scale is the radius
}  // namespace AttackMarks
