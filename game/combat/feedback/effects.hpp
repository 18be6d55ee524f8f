// Plays short effects, such as sparks, blood and dust.
#pragma once
#include <string>

#include "engine/assets/template.hpp"
#include "engine/math/pose.hpp"

namespace Effects {
// Returns a copy that is destroyed after `lifetime` seconds, or null without a template.
Ref<SceneObject> Play(Ref<Template> effect, const Pose& at, double lifetime, Transform* parent = nullptr);
Task<Ref<SceneObject>> Play(std::string address, Pose at, double lifetime);

// For effects that rise along y. It turns them only about z, so a normal along z changes nothing.
inline Quat StandingOn(Vec3 normal) { return Quat::Look(Vec3::Forward, normal); }
}  // namespace Effects
