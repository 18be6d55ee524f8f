// Shows a few sparks and plays a click wherever the player taps in a menu or a window, but not during play.
#include "engine/data/types.hpp"
#include "engine/input/input.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

// It lies on an overlay canvas, so its world positions are pixels of the screen.
class TouchVfx : public Component {
 public:
  void OnCreated() override {
    Input::RawEvent.Add(this, [this](const InputEvent& event) {
      if (event.What == InputEvent::Kind::Finger && event.Phase == FingerPhase::Down) OnTouch(event.Value);
    });
  }

  void OnFrame() override {
    constexpr MouseControl Buttons[]{MouseControl::LeftButton, MouseControl::RightButton, MouseControl::MiddleButton};
    if (std::ranges::any_of(Buttons, [](MouseControl button) { return Input::PressedThisUpdate(button); }))
      OnTouch(Input::Value(MouseControl::Position));
  }

  void Describe(Fields& f) override {
    f("particles", _particles, Fill::Child);
    f("allParticles", _allParticles, Fill::Child);
    f("sfx", _sfx, Fill::Required);
  }

 private:
  void OnTouch(Vec2 screen) {
    if (Facade::Gameplay && WindowManager::ActiveWindows.IsEmpty() && !Facade::LoadingScreen->IsInProcess()) return;
    const Settings& settings = Facade::Storage->SharedStorage->Settings;
    if (settings.TouchVfx) {
      _particles->Tf().SetPosition({screen.X, screen.Y, 0});
      for (auto system : _allParticles)
        for (const ParticleBurst& burst : system->Emission.Bursts) system->Emit(int(burst.Count.Max));
    }
    if (settings.TouchSfx) SoundManager::PlaySfx2D(_sfx);
  }

  Ref<ParticleSystem> _particles;
  std::vector<Ref<ParticleSystem>> _allParticles;
  Ptr<AudioEffect> _sfx;
};
REGISTER_TYPE(TouchVfx);
