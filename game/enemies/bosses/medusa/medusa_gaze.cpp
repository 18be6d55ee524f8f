/*
 * Plays the petrifying gaze as one spell animation whose events open and close a window. While it
 * is open, each Update tries to petrify a target that looks back at her. The state asks the
 * animator again each frame until the spell is accepted, then waits for the animation to finish
 * and returns to battle. The light and its fader belong to MedusaAi, which lets her death fade the
 * light as well.
 */
#include "engine/particles/particle_system.hpp"
#include "engine/render/light.hpp"
#include "engine/tween/tweens.hpp"
#include "game/combat/over_time/dot.hpp"
#include "game/combat/over_time/elemental_kinds.hpp"
#include "game/enemies/bosses/medusa/medusa_states.hpp"

namespace {
constexpr float EyesMeetDot = -0.8f;  // within 36.9 degrees of face to face
constexpr float PetrificationPerSecond = 50, PetrificationSeconds = 5;
constexpr float GazeLightIntensity = 80, GazeLightSeconds = 0.5f;
}  // namespace

void MedusaAi::OpenEyes() {
  Cry(_petrificationSfx);
  _petrificationVfx->Play();
  _petrificationLight->SetEnabled(true);
  _petrificationLight->Intensity = 0;
  FadeGazeLight(GazeLightIntensity, GazeLightSeconds);
}

void MedusaAi::CloseEyes() {
  _petrificationVfx->Stop();
  FadeGazeLight(0, GazeLightSeconds);
}

void MedusaAi::FadeGazeLight(float intensity, float seconds) {
  // The old fade must go first, or two tweens would write the intensity by turns. The new one
  // starts from the present intensity, so eyes that close halfway through the rise dim from there
  // without a jump.
  _lightFader.Kill();
  auto shine = [this](float now) { _petrificationLight->Intensity = now; };
  _lightFader = Tweens::Value(this, _petrificationLight->Intensity, intensity, seconds, shine).Ease(Ease::OutSine);
}

void MedusaAi::State_AttackPetrification::Enter(StateBase*) {
  _attack = false;
  Ai()._gazeAim.Begin(Target());
}

// A state that is left early can't count on the closing event having come, so it shuts everything
// itself. The light goes out at once here, without the half second that CloseEyes takes.
void MedusaAi::State_AttackPetrification::Exit(StateBase*) {
  _petrification = false;
  Ai()._gazeAim.End();
  Ai()._petrificationVfx->Stop();
  Ai()._petrificationLight->SetEnabled(false);
}

StateBase* MedusaAi::State_AttackPetrification::Update() {
  if (const Ref<SceneObject> target = Target()) {
    if (_petrification) Petrify(*target);
    Ai()._gazeAim.Follow(*target);
  }
  if (!_attack)
    Gaze();
  else if (_gaze.State() != TaskState::Running)
    return To<State_Battle>();
  return this;
}

void MedusaAi::State_AttackPetrification::Gaze() {
  const auto gaze = Ai()._animator->Play(
      {.Animation = "castStatueSpell", .LockLayer = true, .CrossFade = 0, .TransitionToSelf = true});
  // After a refusal _attack stays false, and Update calls Gaze again in the next frame.
  if (!gaze->EntranceSuccess()) return;
  _attack = true;
  _gaze = gaze->ExitSuccess();
  Ai().Shout(Ai()._attack);
  gaze->SubscribeForEvent("start-petrification", this, [this] {
    if (Machine().CurrentState() != this)
      return;  // a blow has driven her off, though her body still finishes the spell
    _petrification = true;
    Ai().OpenEyes();
  });
  gaze->SubscribeForEvent("end-petrification", this, [this] {
    _petrification = false;
    Ai().CloseEyes();
  });
}

// Only the two directions count: a target that turns away is safe at any distance.
bool MedusaAi::State_AttackPetrification::MeetsEyesOf(const SceneObject& target) const {
  // Face to face gives -1 and a right angle 0. A target 30 degrees off gives -0.87 and is caught;
  // at 45 degrees it gives -0.71 and escapes.
  const Vec3 looks = Normalized(Flat(target.Tf().Forward())), gaze = Normalized(Flat(Ai()._headDirection->Forward()));
  return Dot(looks, gaze) < EyesMeetDot;
}

void MedusaAi::State_AttackPetrification::Petrify(SceneObject& target) const {
  const auto carrier = target.Find<IDotCompatibleProvider<IPetrifiable>>();
  if (carrier && MeetsEyesOf(target))
    carrier->Implementation().TryStart(0, PetrificationPerSecond, PetrificationSeconds);
}
