// Props that were broken in a stage stay broken when their room is loaded again.
#pragma once
#include <string>

#include "engine/core/guid.hpp"
#include "engine/scene/scene.hpp"

namespace DungeonBrokenDestructibles {
// Removes props that were broken before, and watches the others. `scope` distinguishes the object trees of a block.
void Track(const Scene& scene, const Guid& blockGuid);
void Track(SceneObject& root, const Guid& blockGuid, std::string_view scope);

// Props have no GUIDs, so a prop is known by its place in the tree: "<block>:1/0/2".
std::string KeyOf(const Guid& blockGuid, std::string_view scope, const Transform& root, const Transform& prop);
int Broken();
}  // namespace DungeonBrokenDestructibles
