/*
 * Plays each clip in two ways at once: as a live impulse that is kept in step with the timeline,
 * and as a pose sampled from its definition. The poses of the active clips are combined and handed
 * to CameraShakeHandler under the mixer's address. Pausing, stopping or destroying the mixer stops
 * the impulses and withdraws its shake.
 */
#include "game/animation/cutscenes/camera_impulse_track.hpp"

#include "engine/data/types.hpp"
#include "game/animation/cutscenes/camera_shake_handler.hpp"

REGISTER_TYPE(CameraImpulseTrack);

namespace {
// One clip while its timeline plays.
struct CameraImpulseBehaviour {
  CameraImpulseClip Clip;
  Ptr<ImpulseEvent> RuntimeEvent;

  void KeepTime(float localTime) {
    if (!RuntimeEvent) {
      RuntimeEvent = Impulses::Start(*Clip.Definition, Vec3::Zero, Clip.Velocity);
      // The sustain fills what attack and decay leave: a clip of 2 s with 0.2 and 0.7 gets 1.1. A
      // clip shorter than both gets 0.
      RuntimeEvent->Sustain = std::max(0.f, Clip.Length - RuntimeEvent->Attack - RuntimeEvent->Decay);
    }
    // Moved in every frame, so that the age of the event equals the local time even if the
    // timeline jumps.
    RuntimeEvent->StartTime = Impulses::Now() - localTime;
  }
  void ClearRuntimeEvent() {
    // Emptying the pointer makes further calls harmless, and lets KeepTime start a new event when
    // the clip is entered again.
    if (const Ptr<ImpulseEvent> event = std::exchange(RuntimeEvent, nullptr)) event->Stop();
  }
};

class CameraImpulseMixerBehaviour final : public TimelineMixer {
 public:
  explicit CameraImpulseMixerBehaviour(const std::vector<CameraImpulseClip>& clips) {
    for (const CameraImpulseClip& clip : clips)
      if (clip.Definition) _inputs.push_back({clip});
  }
  // Otherwise the handler would keep the last offset under the address of a mixer that is gone.
  ~CameraImpulseMixerBehaviour() override { Clear(); }

  void Frame(double time) override {
    Pose offset;
    for (CameraImpulseBehaviour& input : _inputs) {
      const CameraImpulseClip& clip = input.Clip;
      const float localTime = float(time) - clip.Start;
      if (localTime < 0 || localTime > clip.Length) {
        input.ClearRuntimeEvent();
        continue;
      }
      input.KeepTime(localTime);
      // A clip of length 0 is active only exactly at its start, and must not divide by its length.
      const Pose signal = clip.Definition->At(clip.Length > 0 ? localTime / clip.Length : 0, clip.Velocity);
      const float strength = clip.WeightAt(time) * clip.Definition->AmplitudeGain;
      offset.Position += signal.Position * strength;
      offset.Rotation = offset.Rotation * Slerp(Quat::Identity, signal.Rotation, strength);
    }
    // Called without active clips too: the offset is then empty, which ends the shake.
    CameraShakeHandler::ApplyShake(this, offset);
  }
  void Paused() override { Clear(); }
  void Stopped() override { Clear(); }

 private:
  void Clear() {
    for (CameraImpulseBehaviour& input : _inputs) input.ClearRuntimeEvent();
    CameraShakeHandler::ApplyShake(this, {});
  }

  std::vector<CameraImpulseBehaviour> _inputs;
};
}  // namespace

void CameraImpulseClip::Describe(Fields& f) {
  TimelineSpan::Describe(f);
  f("impulseDefinition", Definition);
  f("velocity", Velocity);
}

void CameraImpulseTrack::Describe(Fields& f) {
  TimelineTrack::Describe(f);
  f("clips", Clips);
}

std::unique_ptr<TimelineMixer> CameraImpulseTrack::Build(TimelineDirector&, Ref<SceneObject>) const {
  return std::make_unique<CameraImpulseMixerBehaviour>(Clips);
}

double CameraImpulseTrack::End() const {
  float end = 0;
  for (const CameraImpulseClip& clip : Clips) end = std::max(end, clip.End());
  return end;
}
