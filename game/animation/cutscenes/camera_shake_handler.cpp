/*
 * Keeps one offset per track and, while there are any, changes the view matrix of all cameras just
 * before they draw and resets it just after. The two frame systems do this, ordered on either side
 * of the drawing. An offset stays until its track sends a negligible one or ResetState clears them
 * all.
 */
#include "game/animation/cutscenes/camera_shake_handler.hpp"

#include "engine/camera/camera.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/core/start_up.hpp"

START_UP(ResetStatics, &CameraShakeHandler::ResetState);

namespace {
struct TrackOffset {
  CameraShakeHandler::TrackId Track;
  Pose Offset;
};
std::vector<TrackOffset>& TrackOffsets() {  // never destroyed: mixers use it as late as the end of the program
  static auto& all = *new std::vector<TrackOffset>;
  return all;
}

bool IsNegligible(const Pose& offset) {
  constexpr float LeastSquaredMetres = 1e-10f, NearlyParallel = 0.999999f;
  // The position must be shorter than 0.01 mm, the root of 1e-10 square metres, and the rotation
  // close to none.
  return LengthSquared(offset.Position) < LeastSquaredMetres && Dot(offset.Rotation, Quat::Identity) > NearlyParallel;
}

void ForShakenCameras(void (*step)(Camera&)) {
  if (TrackOffsets().empty()) return;
  for (Camera* camera : Camera::All()) step(*camera);
}
const FrameSystem shake{Phase::Drawing, -1, [] { ForShakenCameras(&CameraShakeHandler::ApplyMatrix); }};
const FrameSystem steady{Phase::Drawing, 1, [] { ForShakenCameras(&CameraShakeHandler::RestoreMatrix); }};
}  // namespace

void CameraShakeHandler::ResetState() { TrackOffsets().clear(); }

void CameraShakeHandler::ApplyShake(TrackId track, Pose offset) {
  std::vector<TrackOffset>& all = TrackOffsets();
  const auto entry = std::ranges::find(all, track, &TrackOffset::Track);
  if (entry == all.end()) {
    if (!IsNegligible(offset)) all.push_back({track, offset});
  } else if (IsNegligible(offset)) {
    all.erase(entry);
  } else {
    entry->Offset = offset;
  }
}

void CameraShakeHandler::ApplyMatrix(Camera& camera) {
  // Starts from the plain matrix, so that repeated calls don't pile up the shake.
  camera.ResetViewMatrix();
  Pose sum;
  for (const auto& [track, offset] : TrackOffsets())
    sum = {sum.Position + offset.Position, sum.Rotation * offset.Rotation};
  if (IsNegligible(sum)) return;
  // A view matrix takes the world into the camera's space, so a shift of the camera enters as its
  // inverse: 0.1 m up moves the picture's contents 0.1 m down.
  const Pose undone = Inverse(sum);
  camera.SetViewMatrix(Mat4::Placed(undone.Position, undone.Rotation) * camera.ViewMatrix());
}

void CameraShakeHandler::RestoreMatrix(Camera& camera) { camera.ResetViewMatrix(); }
