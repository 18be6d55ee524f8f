/*
 * Drives each enabled brain once a frame. Update picks a virtual camera, lets it work out its
 * state, mixes that with the outgoing view while a blend runs, and writes the result to the Camera
 * on the same object. Virtual cameras enter the shared list themselves when they are enabled.
 */
#include "engine/camera/camera_brain.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(CameraBrain);

static std::vector<CameraBrain*>& Brains() {
  static auto& all = *new std::vector<CameraBrain*>;
  return all;
}
const std::vector<CameraBrain*>& CameraBrain::All() { return Brains(); }
std::vector<VirtualCamera*>& CameraBrain::Cameras() {
  static auto& all = *new std::vector<VirtualCamera*>;
  return all;
}

// Starts and ends gently: after a quarter of the duration the weight is 0.16, halfway it is 0.5. A
// duration of 0 counts as finished.
float CameraBlend::Weight() const {
  float t = Duration > 0 ? Clamp01(Time / Duration) : 1;
  return t * t * (3 - 2 * t);
}

void CameraBrain::OnEnabled() { Brains().push_back(this); }
void CameraBrain::OnDisabled() { std::erase(Brains(), this); }
Ref<Camera> CameraBrain::Output() const { return Find<Camera>(); }

VirtualCamera* CameraBrain::Choose() const {
  VirtualCamera* best = nullptr;
  for (auto* camera : Cameras())
    if (camera->Channels & Channels &&
        (!best || std::pair(camera->Priority, camera->_enabledAs) > std::pair(best->Priority, best->_enabledAs)))
      best = camera;
  return best;
}

// A blend that interrupts another one starts from the view that the other one has reached.
void CameraBrain::Switch(VirtualCamera& to) {
  // The first switch has no earlier view to leave, so its duration of 0 makes it a cut.
  const bool isFirst = !_blend.To.Id();
  // Must be read before _blend is replaced. If a blend is still running, _from stays frozen at the
  // mixed view.
  _isFollowingFrom = !Blend();
  _from = _state;
  _blend = {_blend.To, &to, 0, isFirst ? 0 : to.BlendSeconds.value_or(BlendSeconds)};
}

void CameraBrain::Update(float seconds) {
  Ref<Camera> camera = Output();
  VirtualCamera* active = Choose();
  if (!camera || !active) return;
  // Time advances before Switch sets it to 0, so a new blend begins with weight 0 and the picture
  // does not jump.
  _blend.Time += seconds;
  if (_blend.To != active) Switch(*active);

  active->Update(*camera, seconds);
  _state = active->State();
  if (Blend()) {
    // Once the outgoing camera stops running, _from keeps the last state it had.
    if (_isFollowingFrom && _blend.From && _blend.From->Running()) {
      _blend.From->Update(*camera, seconds);
      _from = _blend.From->State();
    }
    _state = Lerp(_from, _state, _blend.Weight());
  }

  const Pose shown = _state.Shown();
  camera->Tf().SetPose(shown.Position, shown.Rotation);
  if (_state.SetsLens) {
    camera->FieldOfView = _state.Lens.FieldOfView;
    camera->OrthographicSize = _state.Lens.OrthographicSize;
    camera->NearPlane = _state.Lens.NearPlane;
    camera->FarPlane = _state.Lens.FarPlane;
  }
  Updated.RaiseGuarded(*this);
}

void CameraBrain::Describe(Fields& f) {
  f("channels", Channels);
  f("blendSeconds", BlendSeconds);
}

static const FrameSystem update{Phase::Cameras, 0, [] {
                                  for (size_t i = 0; i < Brains().size(); ++i)  // handlers may switch some off
                                    Brains()[i]->Update(float(Time::Delta(Clock::Unscaled)));
                                }};
