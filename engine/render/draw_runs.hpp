// What is drawn in one call: neighbours that differ in their place and tint alone; and of one material all that stands
// still, and neighbours that are made for the camera.
#pragma once
#include "engine/render/camera_view.hpp"

bool IsMirrored(const DrawItem& item);  // its scale turns it inside out, as a reflection does
bool JoinsShapes(const DrawItem& item, bool forDepth);  // it stands still, and others may be drawn with it
bool SharesCall(const DrawItem& last, const DrawItem& next, bool forDepth);
