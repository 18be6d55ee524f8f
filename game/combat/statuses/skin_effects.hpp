// Particles that come out of a body: flames, drops, steam.
#pragma once
#include <string_view>

#include "engine/scene/clone.hpp"

class Renderer;

// Marks the child whose mesh shows the statuses of a body, if the body's own object has no mesh.
class DotParticlesTarget : public Component {};

namespace SkinEffects {
Ref<Renderer> TryGetSkin(const SceneObject& body);  // the renderer on which a status can show, or null
Ref<Renderer> SkinBaseOf(const SceneObject& body);  // null if the body can't wear equipment

// Creates a copy of the template below the body, with particles that come out of the skin. Returns null if the body or
// the skin is destroyed during the load.
Task<Ref<SceneObject>> Spawn(std::string address, Ref<SceneObject> body, Ref<Renderer> skin);

// The same for a single burst, which keeps the template's size and is destroyed automatically. Returns null if the body
// has no skin base.
Task<Ref<SceneObject>> Burst(std::string address, Ref<SceneObject> body);

void KeepPrefabScale(Transform& spawned, const Transform& parent);  // undoes the parent's scale
}  // namespace SkinEffects
