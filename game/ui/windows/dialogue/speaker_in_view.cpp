// Shifts the camera so that the dialogue box doesn't cover a speaker at the lower edge of the screen.
#include "engine/camera/virtual_camera.hpp"
#include "engine/data/types.hpp"
#include "engine/math/damping.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

class SpeakerInView : public Component {
 public:
  void OnCreated() override { _usual = _view->TrackOffset; }
  void OnFrame() override {
    constexpr float Seconds = 0.5f;
    // When there is no speaker to make room for, the target is zero, so the camera glides back to
    // its usual offset instead of jumping. `_speed` carries the motion over from frame to frame.
    _aside = SmoothDamp(_aside, TowardsSpeaker(), _speed, Seconds, float(Time::Delta()));
    _view->TrackOffset = _usual + _aside;
  }
  void Describe(Fields& f) override { f("view", _view, Fill::Self); }

 private:
  Vec3 TowardsSpeaker() const {
    constexpr float Near = 4;
    const Ref<DialogueOverlay> box = Facade::DialogueOverlay;
    if (!Facade::Player || !box || !box->IsShown() || !box->LastLine() || !box->LastLine()->Character) return {};
    const Vec3 way = Flat(box->LastLine()->Character->VoicePosition() - Facade::Player->Tf().Position());
    const Vec3 down = -Normalized(Flat(Tf().Forward()));
    // Only the part of the way that points down the screen counts: a speaker 3 away, at 60 degrees
    // to `down`, gives a shift of 1.5. One above the hero gives a negative product, which becomes
    // 0.
    return Length(way) < Near ? down * std::max(Dot(way, down), 0.f) : Vec3();
  }

  Ref<VirtualCamera> _view;
  Vec3 _usual, _aside, _speed;
};
REGISTER_TYPE(SpeakerInView);
