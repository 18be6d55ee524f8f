/*
 * Steers the character creator's camera with two calls that share the rotation goal.
 * UpdateCameraPosition eases the camera between two views and turns their pivots towards the goal,
 * while UpdateMouseDrag moves the goal and keeps the slider in step. A goal changed after the
 * position update takes effect on the next one.
 */
#include "game/ui/creator/creator_camera.hpp"

#include "engine/camera/screen.hpp"
#include "engine/input/input.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_slider.hpp"

namespace {
bool IsMouseOverUi() { return UiEvents::Current() && UiEvents::Current()->IsOverUi(); }
}  // namespace

void CreatorCamera::UpdateCameraPosition(int creature) {
  const float seconds = float(Time::Delta());
  if (!IsMouseOverUi())
    _activeCameraPos = Clamp01(_activeCameraPos + Input::Value(MouseControl::Scroll).Y * _zoomSpeed * seconds);

  const auto& [wide, close] = CameraLocationSets.at(size_t(creature));
  const Vec3 position = Lerp(wide->Position(), close->Position(), _activeCameraPos);
  const Quat rotation = Slerp(wide->Rotation(), close->Rotation(), _activeCameraPos);
  MyCamera->SetPose(Lerp(MyCamera->Position(), position, _cameraSpeed * seconds),
                    Slerp(MyCamera->Rotation(), rotation, _cameraRotSpeed * seconds));

  // A plain number is blended, not an angle that wraps: from 170 to -170 the views turn back
  // through 0.
  _currentRotation = Lerp(_currentRotation, _rotationGoal, _rotationSpeed * seconds);
  // The angle is absolute, so two views may share one pivot.
  for (const auto view : {wide, close})
    if (Transform* pivot = view->Parent()) pivot->SetRotation(Quat::AngleAxis(_currentRotation, Vec3::Up));
}

bool CreatorCamera::UpdateMouseDrag() {
  constexpr float MostDegreesAFrame = 4;
  const float mouse = Input::Value(MouseControl::Position).X / std::max(Screen::Size().X, 1.f);
  const bool begins = Input::PressedThisUpdate(MouseControl::LeftButton) && !IsMouseOverUi();
  if (begins) {
    _mouseRotGoalStart = _rotationGoal;
    _mouseStartPos = mouse;
  }
  if (!Input::IsPressed(MouseControl::LeftButton)) _mouseStartPos.reset();
  if (_mouseStartPos) {
    // With a multiplier of 200, a drag from 0.6 to 0.5 of the width adds 20 degrees, reached in
    // five calls of at most 4.
    const float goal = _mouseRotGoalStart + _mouseDragSpeedMultiplier * (*_mouseStartPos - mouse);
    _rotationGoal = std::clamp(MoveTowards(_rotationGoal, goal, MostDegreesAFrame), -180.f, 180.f);
    // The inverse of ChangeTargetCamRot: a goal of 90 gives -0.5.
    _rotationSlider->SetValueQuietly(_rotationGoal / -180);
  }
  return begins;
}

void SimpleCameraLocationSet::Describe(Fields& f) {
  f("wideCamPos", WideCamPos, Fill::Required);
  f("closeCamPos", CloseCamPos, Fill::Required);
}

void CreatorCamera::Describe(Fields& f) {
  f("myCamera", MyCamera, Fill::Required);
  f("cameraLocationSets", CameraLocationSets);
  f("cameraSpeed", _cameraSpeed);
  f("cameraRotSpeed", _cameraRotSpeed);
  f("activeCameraPos", _activeCameraPos);
  f("rotationGoal", _rotationGoal);
  f("rotationSpeed", _rotationSpeed);
  f("zoomSpeed", _zoomSpeed);
  f("mouseDragSpeedMultiplier", _mouseDragSpeedMultiplier);
  f("rotationSlider", _rotationSlider, Fill::Required);
}
