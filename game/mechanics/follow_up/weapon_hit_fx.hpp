// The splashes of follow-up hits, which come in dozens: one pool for each effect, for as long as the game runs.
#pragma once
#include "engine/assets/template.hpp"

namespace WeaponHitFx {
// Looks into the wound. None without a template.
Ref<SceneObject> Spawn(const Ptr<Template>& effect, Vec3 point, Vec3 into);
}  // namespace WeaponHitFx
