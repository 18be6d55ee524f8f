// Plays short effects, such as sparks, blood and dust.
#pragma once
#include <string>

#include "engine/assets/template.hpp"
#include "engine/math/pose.hpp"

namespace Effects {
// Returns a copy that is destroyed after `lifetime` seconds, or null without a template.
Ref<SceneObject> Play(Ref<Template> effect, const Pose& at, double lifetime, Transform* parent = nullptr);
Task<Ref<SceneObject>> Play(std::string address, Pose at, double lifetime);

inline Quat StandingOn(Vec3 normal) { return Quat::Look(Vec3::Forward, normal); }  // for effects that rise along y
}  // namespace Effects
