// The scene that follows the boot scene: starts the services, and shows the title picture until the menu can open.
#pragma once
#include "game/app/streaming/asset_reference_scene.hpp"

class DungeonGateSplash;
class SoundClip;
class SoundSource;

class LogoScene : public Component {
 public:
  void OnCreated() override;
  void OnFirstFrame() override { Run().Detach(); }
  void Describe(Fields& f) override;

 private:
  Task<> Run();
  void FadeAmbience(float volume, float duration);
  void PlayFlyInSfx();

  AssetReferenceScene _startScene;
  Ref<SoundSource> _audio, _torchAudio, _sfx;
  Ptr<SoundClip> _flyInClip, _growlClip;
  float _growlDelay = 0.275f;
  Ref<DungeonGateSplash> _splash;
};
