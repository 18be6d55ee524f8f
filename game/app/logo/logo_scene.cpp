#include "game/app/logo/logo_scene.hpp"

#include "engine/core/log.hpp"
#include "engine/scene/scene.hpp"
#include "engine/sound/sound_source.hpp"
#include "engine/tween/tweens.hpp"
#include "game/app/logo/dungeon_gate_splash.hpp"
#include "game/services/facade.hpp"
#include "game/services/services_initializer_interface.hpp"

REGISTER_TYPE(LogoScene);

namespace {
void Fade(SoundSource& source, float volume, float duration) {
  Tweens::KillAll(&source);
  Tweens::Value(&source, source.Volume, volume, duration, [&source](float now) {
    source.Volume = now;
  }).On(Clock::Unscaled);
}

Task<> PlayGrowl(SoundSource& source, Ptr<SoundClip> clip, float delay) {
  co_await Wait::Seconds(delay, &source, Clock::Unscaled);
  source.PlayOver(clip);
}
}  // namespace

void LogoScene::OnCreated() { _audio->Volume = _torchAudio->Volume = 0; }

Task<> LogoScene::Run() {
  Log::Info("--- Logo scene Start...");
  Facade::ServicesInitializer->InitializeAsync().Detach();
  co_await Facade::ServicesInitializer->WhenLocalSavesLoaded();  // they hold the player's volume settings
  FadeAmbience(1, 1);

  co_await Facade::ServicesInitializer->WhenMandatoryInitialized();
  co_await _splash->WaitMinShow();
  FadeAmbience(0, _splash->FlyDuration());
  PlayFlyInSfx();
  co_await _splash->FlyIn();
  co_await Assets::LoadScene(_startScene.Key(), SceneMode::Alone).Wait();
}

void LogoScene::FadeAmbience(float volume, float duration) {
  Fade(*_audio, volume, duration);
  Fade(*_torchAudio, volume, duration);
}

void LogoScene::PlayFlyInSfx() {  // the sound goes on after the menu has opened
  _sfx->Tf().SetParent(nullptr);
  _sfx->Object().SurviveSceneLoads();
  _sfx->PlayOver(_flyInClip);
  PlayGrowl(*_sfx, _growlClip, _growlDelay).Detach();
  _sfx->Object().Destroy(std::max<double>(_flyInClip->Length(), _growlDelay + _growlClip->Length()) + 0.1);
}

void LogoScene::Describe(Fields& f) {
  f("startScene", _startScene);
  f("splash", _splash, Fill::Scene);
  f("audio", _audio, Fill::Required);
  f("torchAudio", _torchAudio, Fill::Required);
  f("sfx", _sfx, Fill::Required);
  f("flyInClip", _flyInClip, Fill::Required);
  f("growlClip", _growlClip, Fill::Required);
  f("growlDelay", _growlDelay);
}
