// Which neighbours in the drawing order share a draw call: equal meshes that differ only in place and tint; any meshes
// of one material that stand still, if its shader allows it; and triangles of one material that are generated for the
// camera.
#pragma once
#include "engine/render/camera_view.hpp"

bool IsMirrored(const DrawItem& item);                  // whether its scale turns it inside out, as a reflection does
bool JoinsShapes(const DrawItem& item, bool forDepth);  // whether it is still and can share a call with other meshes
bool SharesCall(const DrawItem& last, const DrawItem& next, bool forDepth);
