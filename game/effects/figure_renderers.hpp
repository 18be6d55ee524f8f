// The renderers that make up what a body or a thing looks like, for whatever coats it or lets it glow.
#pragma once
#include <vector>

#include "engine/render/renderer.hpp"

// Beside a renderer that hangs on a figure without being of it: a shadow, a marker on the ground.
class NotOfTheFigure : public Component {};

// Adds the meshes and skins of the active objects on and below the root.
void CollectFigureRenderers(const SceneObject& root, std::vector<Ref<Renderer>>& into);

// Not if it is only a shadow, nor if it is so wide that it must be scenery.
bool CanGlow(const Renderer& renderer, float maxWidth);
