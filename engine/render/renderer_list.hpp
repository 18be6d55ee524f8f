// All enabled renderers except those on overlay canvases, laid out so that the ones in view are found quickly.
#pragma once
#include <span>
#include <vector>

#include "engine/render/frustum.hpp"
#include "engine/render/renderer.hpp"

class RendererList {
 public:
  static void Add(Renderer& renderer);
  static void Remove(Renderer& renderer);
  static size_t Count() { return Boxes().size(); }

  struct Asked {
    const Frustum& View;
    std::span<const Frustum> Lights;  // one for each shadow map
    LayerMask Layers;
    const Callback<bool(const Renderer&, const Bounds&)>& LeavesOut;
    Vec3 Sunlight;  // its direction
  };
  static void Collect(const Asked& asked, SceneItems& into);

 private:
  struct Box {
    Vec3 Center, Extents;
    uint32_t PlaceVersion = 0, BoundsVersion = 0;  // for which the box was computed
    Transform* Place;
    Renderer* Owner;
  };
  static std::vector<Box>& Boxes();
  static void Follow(Box& box);  // updates it if its renderer has changed
};
