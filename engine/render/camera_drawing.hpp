// Turns what a camera sees into the plain data that the RenderPort draws.
#pragma once
#include "engine/render/camera_view.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/scene_items.hpp"

class CameraDrawing {
 public:
  // The returned view's pointers are valid until the next call for any camera, and only while the scene doesn't change.
  static CameraView Collect(const Camera& camera);

 private:
  static void CollectLights(CameraView& view);
  static void AddQueued(const Camera& camera, CameraView& view);
};

// Places the shadow maps of a view. `sun` and `lamp` may be null. The sun's far map covers what the camera sees up to
// quality.ShadowDistance, its near map only what is close. Both move in whole pixels, so that the edges of shadows
// stand still while the camera moves. Their matrices differ only in x and y, which the shaders rely on. The lamp's map
// looks along the cone of a spot light, or from a point light towards a place in front of the camera.
void FitShadows(CameraView& view, const LightView* sun, const LightView* lamp, const RenderQuality& quality);

// Sorts the indices of items into drawing order: by queue, then opaque items by material and mesh, and transparent
// items by DrawItem::Order and from back to front. Transparent items of a sorting group stay together within a
// queue.
void SortForDrawing(std::span<const DrawItem> items, std::vector<uint32_t>& indices,
                    std::span<const PlaceInGroup> inGroups);
void SortForShadows(std::span<const DrawItem> items, std::vector<uint32_t>& indices);  // motionless first, then by mesh
