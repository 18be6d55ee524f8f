// Plays the splashes of follow-up hits, of which there may be dozens. Each effect has a pool, which is kept as long as
// the game runs.
#pragma once
#include "engine/assets/template.hpp"

namespace WeaponHitFx {
// Plays the effect in the direction `into` the wound. Returns null without a template.
Ref<SceneObject> Spawn(const Ptr<Template>& effect, Vec3 point, Vec3 into);
}  // namespace WeaponHitFx
