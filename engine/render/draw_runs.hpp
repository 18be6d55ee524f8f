// What is drawn in one call: neighbours that differ in their place and tint alone.
#pragma once
#include "engine/render/camera_view.hpp"

bool IsMirrored(const DrawItem& item);  // its scale turns it inside out, as a reflection does
bool SharesCall(const DrawItem& last, const DrawItem& next, bool forDepth);
