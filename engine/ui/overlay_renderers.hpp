// Sprites, lines, particles and meshes on overlay canvases: they are drawn on the screen, between the canvases.
#pragma once
#include "engine/render/scene_items.hpp"
#include "engine/render/ui_mesh.hpp"

class OverlayRenderers {
 public:
  // Draws a renderer flat, with only the colours, main texture and blending of its materials, faded by the groups
  // above.
  static void Draw(Renderer& renderer);

 private:
  static void Add(const SceneItems& items, const DrawItem& item, float alpha, UiMesh& mesh);
};
