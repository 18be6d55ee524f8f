// Shifts the view of every camera while it draws, and only then: no camera is moved, and no rule sees the shake.
#pragma once
#include "engine/math/pose.hpp"

class Camera;

namespace CameraShakeHandler {
using TrackId = const void*;

void ApplyShake(TrackId track, Pose offset);  // in the camera's own space; one that is next to nothing ends its shake
void ResetState();

// These two are called for all cameras, before and after the frame is drawn.
void ApplyMatrix(Camera& camera);
void RestoreMatrix(Camera& camera);
}  // namespace CameraShakeHandler
