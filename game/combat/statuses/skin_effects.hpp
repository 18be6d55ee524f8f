// Particles that come out of a body: flames, drops, steam.
#pragma once
#include <string_view>

#include "engine/scene/clone.hpp"

class Renderer;

// On the part of a model that shows its statuses, where that isn't the root.
class DotParticlesTarget : public Component {};

namespace SkinEffects {
Ref<Renderer> TryGetSkin(const SceneObject& body);  // whatever can show a status; none if there is nothing
Ref<Renderer> SkinBaseOf(const SceneObject& body);  // only of who can wear things

// A copy of the template under the body, emitting from the skin. None if either has gone while it was loaded.
Task<Ref<SceneObject>> Spawn(std::string address, Ref<SceneObject> body, Ref<Renderer> skin);

// The same for one burst, at the size at which it was made. It is removed by itself; nothing without a skin base.
Task<Ref<SceneObject>> Burst(std::string address, Ref<SceneObject> body);

void KeepPrefabScale(Transform& spawned, const Transform& parent);  // undoes the parent's scale
}  // namespace SkinEffects
