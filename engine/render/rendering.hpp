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
// Around each camera's drawing; what handlers change of lights, fog and renderers holds for this camera.
inline Event<Camera&> CameraBegins, CameraEnded;
inline Event<> CanvasesDraw;  // before the first canvas; canvases are drawn in Phase::Drawing with an order above 0

// Asked for each camera: who wants to have some of the things it sees drawn once more adds a pass.
inline Event<Camera&, std::vector<OverridePass>&> PassesWanted;

void Draw(Camera& camera);  // now, whether it is enabled or not

// Without an object, for one camera: in its next drawing in this frame.
void DrawMesh(const Camera& camera, Ptr<Mesh> mesh, int subMesh, Ptr<Material> look, const Mat4& place, int layer = 0);
// In one call at many places. Lists of vectors among the values have one entry for each place.
struct Instances : Shared {
  std::vector<Mat4> Places;
  PropertySet Values;
};
void DrawInstanced(const Camera& camera, Ptr<Mesh> mesh, int subMesh, Ptr<Material> look, Ptr<Instances> instances);

// Values for all shaders that know the property and get no other.
const PropertySet& Globals();
void SetGlobal(Name property, PropertyValue value);
void SetGlobalList(Name property, std::span<const Vec4> values);  // into the memory of the last list
}  // namespace Render
