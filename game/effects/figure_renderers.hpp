// Finds the renderers that make up what a body or a thing looks like, for effects that coat it or let it glow.
#pragma once
#include <vector>

#include "engine/render/renderer.hpp"

// Excludes its object, and all below it, from the figure: a shadow, a marker on the ground.
class NotOfTheFigure : public Component {};

// Adds the meshes and skins of the active objects on and below the root.
void CollectFigureRenderers(const SceneObject& root, std::vector<Ref<Renderer>>& into);

// False for a renderer that is only a shadow, or so wide that it must be scenery.
bool CanGlow(const Renderer& renderer, float maxWidth);
