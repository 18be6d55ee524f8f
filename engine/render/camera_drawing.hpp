// Turns what a camera sees into the plain data that a port draws.
#pragma once
#include "engine/render/camera_view.hpp"
#include "engine/render/scene_items.hpp"

class CameraDrawing {
 public:
  // What the view refers to stays until the next call for any camera, and while nothing of the scene changes.
  static CameraView Collect(const Camera& camera);

 private:
  static void CollectLights(CameraView& view);
  static void AddQueued(const Camera& camera, CameraView& view);
};

// A view along the sunlight that covers what the camera sees up to some distance. It moves in whole pixels, so that
// edges of shadows stand still while the camera moves.
ShadowView FitShadow(const CameraView& view, Vec3 lightDirection, float distance, int pixels);

// The order in which the items are drawn: by queue; solid things with what looks alike together, see-through ones from
// back to front.
void SortForDrawing(std::span<const DrawItem> items, std::vector<uint32_t>& indices);
