/*
 * Checks when sources sound, how loud and from where, without mixing any samples. The tests start
 * sources, step the frame loop by fixed lengths, and then read a source's own clock or the voices
 * that SoundVoices::Collect gives at that moment. Those voices already carry the effects of
 * volume, distance, listener and priority. The last test asks the mixer directly for what a group
 * does to the sounds that pass through it.
 */
#include "tests/engine/sound/sound_fixture.hpp"

TEST_F(SoundTest, PlaysAsLongAsItsClip) {
  for (double frame : {1. / 60, 1. / 20}) {
    SoundSource& voice = Source(Tone(3));
    EXPECT_FALSE(voice.IsPlaying());
    voice.Pitch = 1.5f;
    voice.Play();
    Time::SetScale(0);  // sounds go on in a paused game
    Run(1.9f, frame);
    EXPECT_TRUE(voice.IsPlaying());
    EXPECT_NEAR(voice.Time(), 2.85, 1e-3);
    Run(0.1f, frame);
    EXPECT_FALSE(voice.IsPlaying());
    EXPECT_EQ(voice.Time(), 0);
    Time::SetScale(1);
  }
}

TEST_F(SoundTest, BeginsInItsFrameAndWaitsIfAsked) {
  struct Player : Component {
    void OnFrame() override {
      // Plays in the first frame only, as another Play would start the clip anew and hold its
      // clock at 0.
      if (!std::exchange(HasPlayed, true)) Find<SoundSource>()->Play();
    }
    bool HasPlayed = false;
  };
  SoundSource& source = Source(Tone(1));
  source.Object().Add<Player>();
  FrameLoop::Step(0.1);
  EXPECT_EQ(source.Time(), 0) << "the time of its frame had passed before";
  FrameLoop::Step(0.1);
  EXPECT_NEAR(source.Time(), 0.1, 1e-6);

  // Of the wait of 0.25, two frames use up 0.2. The source counts as playing but gives no voice
  // yet. The third frame spends 0.05 on the rest of the wait and 0.05 on the clip.
  source.Play(0.25f);
  Run(0.2f, 0.1);
  EXPECT_TRUE(source.IsPlaying());
  EXPECT_EQ(source.Time(), 0);
  EXPECT_TRUE(SoundVoices::Collect().empty());
  FrameLoop::Step(0.1);
  EXPECT_NEAR(source.Time(), 0.05, 1e-6);
  Run(1, 0.1);
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundTest, PartsPlayInStep) {
  SoundSource &first = Source(Tone(4)), &second = Source(Tone(2.5f));
  first.Loop = second.Loop = true;
  first.Play();
  Run(3.7f);
  second.Play();
  // Both count samples at the same rate, so the remainder puts second where it would be had it
  // begun with first: 3.7 - 2.5 = 1.2. Two seconds later the clocks show 5.7 - 4 = 1.7 and 3.2 -
  // 2.5 = 0.7.
  second.SetSample(first.Sample() % second.Clip->Samples());
  EXPECT_NEAR(second.Time(), 1.2, 1e-4);
  Run(2);  // both have looped
  EXPECT_NEAR(first.Time(), 1.7, 1e-3);
  EXPECT_NEAR(second.Time(), 0.7, 1e-3);

  SoundSource& third = Source(Tone(2));
  third.SetTime(0.5);  // set before it plays, so it begins there
  third.Play();
  EXPECT_EQ(third.Time(), 0.5);
  // The time set beforehand holds for one Play; the next begins at 0.
  third.Play();
  EXPECT_EQ(third.Time(), 0);
}

TEST_F(SoundTest, OneSourceCanPlayManyAndFallsSilentWithItsObject) {
  SoundSource& horn = Source(Tone(1));
  horn.Volume = 0.5f;
  horn.Play();
  horn.PlayOver(Tone(2), 0.4f);
  horn.PlayOver(nullptr);
  Run(0.5f);
  EXPECT_EQ(SoundVoices::Collect().size(), 2);
  // The gain is the source's volume times that of the call, 0.5 * 0.4. The null clip has added no
  // voice.
  EXPECT_FLOAT_EQ(SoundVoices::Collect()[1].Gain, 0.2f);
  Run(1);
  // After 1.5 seconds the source's own clip is over, but the one played over it lasts 2 and keeps
  // the source playing.
  EXPECT_TRUE(horn.IsPlaying());
  EXPECT_EQ(SoundVoices::Collect().size(), 1);
  horn.Object().SetActive(false);
  EXPECT_FALSE(horn.IsPlaying());
  horn.Play();
  EXPECT_FALSE(horn.IsPlaying());
  horn.Object().SetActive(true);
  EXPECT_TRUE(horn.IsPlaying()) << "it plays on waking";
  horn.Object().DestroyNow();
  // The object is gone and horn with it, so only the list of voices may be asked.
  EXPECT_TRUE(SoundVoices::Collect().empty());
}

TEST_F(SoundTest, HeardFromWhereTheListenerIs) {
  auto& ear = World->Create("hero").Add<SoundListener>();
  ear.Tf().SetPose({10, 0, 0}, Quat::Euler(0, 90, 0));  // looks along x
  SoundSource& bird = Source(Tone(9), {10, 0, 8});
  bird.MinDistance = 2;
  bird.MaxDistance = 50;
  bird.Play();
  auto heard = [] { return SoundVoices::Collect().at(0); };
  EXPECT_NEAR(heard().Direction.X, -1, 1e-5);  // from the left
  // The bird is 8 away. The curve 2 / 8 = 0.25 is shifted and stretched so that it reaches 0 at
  // MaxDistance, where it would still be 2 / 50 = 0.04.
  EXPECT_NEAR(heard().Gain, (0.25f - 0.04f) / 0.96f, 1e-5);
  bird.Rolloff = SoundRolloff::Linear;
  EXPECT_NEAR(heard().Gain, 42 / 48.f, 1e-5);
  bird.SpatialShare = 0.5f;
  EXPECT_NEAR(heard().Direction.X, -0.5f, 1e-5);
  // Half of the sound ignores the place, with gain 1 and no direction, and half follows it.
  EXPECT_NEAR(heard().Gain, (1 + 42 / 48.f) / 2, 1e-5);
  bird.SpatialShare = 1;
  auto& newer = World->Create("camera").Add<SoundListener>();
  newer.Tf().SetPosition({10, 0, 100});
  EXPECT_TRUE(SoundVoices::Collect().empty()) << "too far away";
  // The newest enabled listener is the one that hears. From z = 100 the bird is 92 away, beyond
  // its 50; without that listener the hero hears again.
  newer.SetEnabled(false);
  EXPECT_EQ(SoundVoices::Collect().size(), 1);
}

TEST_F(SoundTest, TheMostImportantComesFirst) {
  auto play = [&](int priority, float volume) -> uint64_t {
    SoundSource& source = Source(Tone(9));
    source.Priority = priority;
    source.Volume = volume;
    source.Play();
    return SoundVoices::Collect().size();
  };
  play(128, 0.5f);
  play(0, 0.1f);
  play(128, 0.9f);
  play(200, 1);
  std::vector<float> gains;
  for (auto& voice : SoundVoices::Collect()) gains.push_back(voice.Gain);
  // A lower number is more important, and among equals the louder comes first. So the quietest
  // voice leads with 0, and the loudest is last with 200. The different volumes tell the voices
  // apart.
  EXPECT_EQ(gains, (std::vector{0.1f, 0.9f, 0.5f, 1.f}));
}

TEST_F(SoundTest, ParametersAndMoodsOfGroupsAddUp) {
  auto master = Assets::Create<MixerGroup>("Master"), music = Assets::Create<MixerGroup>("Music");
  master->VolumeParameter = "MasterVolume";
  music->Into = master;
  music->VolumeParameter = "MusicVolume";
  music->LowpassParameter = "MusicLowpass";
  auto gain = [&] { return SoundMixer::Through(music.Get()).Gain; };
  auto lowpass = [&] { return SoundMixer::Through(music.Get()).Lowpass; };
  EXPECT_EQ(gain(), 1);
  SoundMixer::Set("MusicVolume", -13.863f);
  SoundMixer::Set("MusicLowpass", 5000);
  // Parameters are in decibels: 10^(-13.863 / 20) = 0.2027.
  EXPECT_NEAR(gain(), 0.2027f, 1e-4);

  auto pause = Assets::Create<MixerSnapshot>("pause"), talk = Assets::Create<MixerSnapshot>("talk");
  pause->Groups = {{music, {-20, 500}}};
  talk->Groups = {{master, {-6, 22000}}};
  Time::SetScale(0);
  SoundMixer::MoveTo(*pause, 0.5f);
  EXPECT_NEAR(gain(), 0.2027f, 1e-4);
  Run(0.25f);
  EXPECT_NEAR(gain(), 0.0641f, 1e-4);  // 10 decibels of 20
  // The limit moves by ratio, not by difference, so halfway from 22000 to 500 is their geometric
  // mean, about 3317. It is lower than the parameter's 5000, and the lower limit holds.
  EXPECT_NEAR(lowpass(), std::sqrt(500.f * 22000), 5);
  SoundMixer::MoveTo(*talk, 1);  // starts from the present values
  EXPECT_NEAR(gain(), 0.0641f, 1e-4);
  Run(1);
  // The snapshot doesn't name music, so its -20 decibels fade back to 0, while master's -6 reach
  // music through Into: 0.2027 * 0.501 = 0.1016.
  EXPECT_NEAR(gain(), 0.1016f, 1e-4);
  EXPECT_NEAR(lowpass(), 5000, 1);
  SoundMixer::Set("MasterVolume", -138.155f);
  // By the formula a tiny gain would be left; so low a volume counts as exactly 0.
  EXPECT_EQ(gain(), 0);
  SoundMixer::Set("MasterVolume", 0);
  SoundMixer::MoveTo(*Assets::Create<MixerSnapshot>("default"), 0);
  EXPECT_NEAR(gain(), 0.2027f, 1e-4);
}
