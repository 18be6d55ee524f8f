// Shifts the view of every camera, but only while it draws. No camera is moved, so game rules aren't affected by the
// shake.
#pragma once
#include "engine/math/pose.hpp"

class Camera;

namespace CameraShakeHandler {
using TrackId = const void*;

void ApplyShake(TrackId track, Pose offset);  // in the camera's space; an offset near zero ends the track's shake
void ResetState();

// While a track shakes the view, these two are called for all cameras, before and after they draw.
void ApplyMatrix(Camera& camera);
void RestoreMatrix(Camera& camera);
}  // namespace CameraShakeHandler
