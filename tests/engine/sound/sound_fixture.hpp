// A scene with sources of sounds, and clips that need no file.
#pragma once
#include <gtest/gtest.h>

#include "engine/assets/assets.hpp"
#include "engine/core/start_up.hpp"
#include "engine/scene/scene.hpp"
#include "engine/sound/sound_listener.hpp"
#include "engine/sound/sound_source.hpp"
#include "engine/sound/sound_voices.hpp"

struct SoundTest : testing::Test {
  Ptr<Scene> World = Scenes::Create("Sounds", true);

  SoundTest() { StartUp::Run(StartUpMoment::ResetStatics); }
  // The port goes before the scene, and World lets go of the scene before the last step, so no
  // pointer of the fixture holds it while the frame loop finishes.
  ~SoundTest() override {
    Time::SetScale(1);
    Sound::SetPort(nullptr);
    Scenes::Unload(*World);
    World = nullptr;
    FrameLoop::Step();
    FrameLoop::End();
  }

  // The layer holds its pitch for the clip's whole length, so the tone doesn't fade before the
  // end.
  static Ptr<SoundClip> Tone(float seconds, float pitch = 440) {
    auto clip = Assets::Create<SoundClip>("tone");
    clip->SetLength(seconds);
    clip->Recipe.Layers = {{.Hold = seconds, .Pitch = Curve::Constant(pitch)}};
    return clip;
  }
  SoundSource& Source(Ptr<SoundClip> clip, Vec3 at = {}) {
    auto& source = World->Create("source").Add<SoundSource>();
    source.Tf().SetPosition(at);
    source.Clip = std::move(clip);
    return source;
  }
  static void Run(float seconds, double frame = 1. / 60) {
    // Rounds, since 1.9f divided by 1/60 comes out just under 114 and would be cut to 113 frames.
    for (int i = RoundToInt(seconds / frame); i > 0; --i) FrameLoop::Step(frame);
  }
};
