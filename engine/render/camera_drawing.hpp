// Turns what a camera sees into the plain data that a port draws.
#pragma once
#include "engine/render/camera_view.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/scene_items.hpp"

class CameraDrawing {
 public:
  // What the view refers to stays until the next call for any camera, and while nothing of the scene changes.
  static CameraView Collect(const Camera& camera);

 private:
  static void CollectLights(CameraView& view);
  static void AddQueued(const Camera& camera, CameraView& view);
};

// Looks along the sunlight at what the camera sees up to some distance, and from the lamp to where it looks; either may
// be missing. The sun's maps move in whole pixels, so that the edges of shadows stand still while the camera moves, and
// differ in x and y alone.
void FitShadows(CameraView& view, const LightView* sun, const LightView* lamp, const RenderQuality& quality);

// The order in which the items are drawn: by queue; solid things with what looks alike together, see-through ones from
// back to front. Those in a sorting group follow each other.
void SortForDrawing(std::span<const DrawItem> items, std::vector<uint32_t>& indices,
                    std::span<const PlaceInGroup> inGroups);
void SortForShadows(std::span<const DrawItem> items, std::vector<uint32_t>& indices);  // by shape alone
