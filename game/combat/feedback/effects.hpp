// Sparks, blood and dust that play for a moment and go.
#pragma once
#include <string>

#include "engine/assets/template.hpp"
#include "engine/math/pose.hpp"

namespace Effects {
// A copy that is destroyed after so many seconds; none without a template.
Ref<SceneObject> Play(Ref<Template> effect, const Pose& at, double lifetime, Transform* parent = nullptr);
Task<Ref<SceneObject>> Play(std::string address, Pose at, double lifetime);

inline Quat StandingOn(Vec3 normal) { return Quat::Look(Vec3::Forward, normal); }  // for those that rise along their y
}  // namespace Effects
