// Drawing a frame: every enabled camera in its order, then the canvases.
#pragma once
#include <span>
#include <vector>

#include "engine/core/core.hpp"
#include "engine/render/camera_view.hpp"
#include "engine/render/material.hpp"
#include "engine/render/mesh.hpp"

class Camera;

namespace Render {
// Raised before and after each camera is drawn. In CameraBegins, handlers can change lights, fog and renderers for this
// camera alone, and restore them in CameraEnded.
inline Event<Camera&> CameraBegins, CameraEnded;
inline Event<> CanvasesDraw;  // raised after the cameras are drawn, before the canvases are

// Raised for each camera. Handlers add passes that draw some of the things in view once more.
inline Event<Camera&, std::vector<OverridePass>&> PassesWanted;

void Draw(Camera& camera);  // now, whether it is enabled or not

// Draws a mesh without a scene object, when this camera is next drawn in the same frame.
void DrawMesh(const Camera& camera, Ptr<Mesh> mesh, int subMesh, Ptr<Material> look, const Mat4& place, int layer = 0);
// One mesh at many places, drawn in one call. The values "_Color" and "_TilingAndOffset" may be lists with one entry
// for each place.
struct Instances : Shared {
  std::vector<Mat4> Places;
  PropertySet Values;
};
void DrawInstanced(const Camera& camera, Ptr<Mesh> mesh, int subMesh, Ptr<Material> look, Ptr<Instances> instances);

// Values for all shaders that have the property, where neither material nor renderer sets it.
const PropertySet& Globals();
void SetGlobal(Name property, PropertyValue value);
void SetGlobalList(Name property, std::span<const Vec4> values);  // reuses the memory of the last list
}  // namespace Render
