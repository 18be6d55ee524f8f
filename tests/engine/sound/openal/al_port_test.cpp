// Tests what is heard, by mixing the sound into memory.
#include "engine/sound/openal/sound_card.hpp"

#include "engine/platform/files.hpp"
#include "tests/engine/sound/sound_fixture.hpp"
#include "tests/logged.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
// Sound owns the port, and Port only looks at it: SoundTest's destructor sets the port to null,
// after which this pointer must not be used. Hear drives everything, as it steps the frames and
// fetches their samples together.
struct AlPortTest : SoundTest {
  static constexpr double Silence = 2;
  AlPort* Port;
  float Highest = 0;
  AlPortTest() {
    auto port = std::make_unique<AlPort>();
    Port = port.get();
    Sound::SetPort(std::move(port));
    World->Create("ear").Add<SoundListener>();
  }

  struct Ears {  // the loudness, out of 32,768
    double Left, Right;
    double Both() const { return Left + Right; }
  };
  // Averages the absolute samples of either side, which lie in turns: left, right, left, right.
  // 0.3 seconds are 18 frames of 1/60. The time must round to at least one frame, or count stays 0
  // and the result is no number.
  Ears Hear(double seconds) {  // runs this long, and returns how loud it was
    Ears heard{};
    size_t count = 0;
    std::vector<float> samples(AlPort::Rate / 60 * 2);
    for (int i = RoundToInt(seconds * 60); i > 0; --i) {
      FrameLoop::Step(1. / 60);
      Port->Hear(samples);
      for (size_t k = 0; k < samples.size(); k += 2) {
        heard.Left += std::abs(samples[k]) * 32768;
        heard.Right += std::abs(samples[k + 1]) * 32768;
        // Kept over the whole test, not per call, and unscaled: 1 here is 32,768 in Ears.
        Highest = std::max({Highest, std::abs(samples[k]), std::abs(samples[k + 1])});
      }
      count += samples.size() / 2;
    }
    return {heard.Left / double(count), heard.Right / double(count)};
  }
  SoundSource& Play(SoundSource& source) {
    // Echoes would sound on after the clip has ended and spoil the checks for silence.
    source.Echoes = false;
    source.Play();
    Hear(0.1);  // by then the clip is made
    return source;
  }
};
}  // namespace

TEST_F(AlPortTest, ComesFromItsSideAndEnds) {
  Play(Source(Tone(0.5f), {1, 0, 0}));
  Ears right = Hear(0.3);
  EXPECT_GT(right.Right, 1000);
  EXPECT_GT(right.Right, right.Left * 3);
  // The 0.1 in Play, 0.3 and 0.2 make 0.6 seconds, so the tone of 0.5 is over before silence is
  // measured.
  Hear(0.2);
  EXPECT_LT(Hear(0.2).Both(), Silence);

  SoundSource& middle = Play(Source(Tone(5), {1, 0, 0}));
  middle.SpatialShare = 0;
  Hear(0.1);
  Ears both = Hear(0.3);
  EXPECT_NEAR(both.Left, both.Right, both.Left * 0.02);
  middle.Volume = 0.5f;
  Hear(0.1);
  EXPECT_NEAR(Hear(0.3).Both(), both.Both() / 2, both.Both() * 0.02);
  middle.Stop();
  Hear(0.1);
  EXPECT_LT(Hear(0.1).Both(), Silence);
}

TEST_F(AlPortTest, MuffledGroupsLoseTheirHighTonesAndNoOthers) {
  auto group = Assets::Create<MixerGroup>("FX");
  group->LowpassParameter = "FxLowpass";
  // The bounds are shares of the open loudness. With the limit at 800, a tone of 250 stays, one of
  // 800 loses 20 to 40 percent, and one of 3200, two octaves above, nearly vanishes.
  for (auto [pitch, least, most] : {std::tuple(250.f, 0.95, 1.05), {800.f, 0.6, 0.8}, {3200.f, 0., 0.1}}) {
    SoundMixer::Set("FxLowpass", 22000);
    SoundSource& source = Source(Tone(9, pitch));
    source.Output = group;
    Play(source);
    const double open = Hear(0.2).Both();
    SoundMixer::Set("FxLowpass", 800);
    Hear(0.1);
    const double share = Hear(0.2).Both() / open;
    EXPECT_TRUE(least <= share && share <= most) << pitch << ": " << share;
    source.Stop();
    Hear(0.1);
  }
}

TEST_F(AlPortTest, HoweverLoudItIsNothingIsCutOff) {
  for (int i = 0; i < 12; ++i) {
    SoundSource& source = Source(Tone(2, 200 + float(i) * 70));
    source.Volume = 3;
    source.Play();
  }
  Hear(1);
  // Twelve tones at volume 3 must stay below full loudness, yet be loud enough to show that the
  // mix isn't merely quiet.
  EXPECT_GT(Highest, 0.5f);
  EXPECT_LT(Highest, 0.7f);
}

TEST_F(AlPortTest, ManySoundsAtOnceAndLostClips) {
  for (int i = 0; i < 80; ++i) Source(Tone(1, 200 + float(i) * 10)).Play();
  SoundSource& lost = Source(Tone(9));
  lost.Priority = 0;
  Play(lost);
  EXPECT_GT(Hear(0.3).Both(), 1000);
  // This tone lasts 9 seconds, but silence is expected after about 3.4, so its voice must end with
  // its clip.
  Assets::Destroy(*lost.Clip);
  Hear(3);  // until the other sounds and their echoes have ended
  EXPECT_LT(Hear(0.2).Both(), Silence);
}

TEST_F(AlPortTest, PlaysFilesAndTellsOnceOfThoseThatArentThere) {
  TempFolder folder;
  std::filesystem::create_directories(folder.Path / "sounds");
  Files::WriteFlushed(folder.Path / "sounds/hum.wav", SoundWave{22050, 1, std::vector<int16_t>(22050, 9000)}.ToWav());
  ASSERT_EQ(Assets::Open(folder.Path), std::vector<std::string>());
  SoundSource &hum = Source(Tone(1)), &lost = Source(Tone(1));
  hum.Clip->File = "sounds/hum.wav";
  lost.Clip->File = "sounds/lost.wav";
  Play(hum);
  Play(lost);
  EXPECT_GT(Hear(0.3).Both(), 1000);
  // The lost clip was due in 24 frames, yet there is one error.
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("no sound")));
  Assets::DropAll();
}

TEST(SoundCard, SilenceWithoutASoundCard) {
  testing::internal::CaptureStderr();
  auto port = SoundCard::Open();  // this computer may have a sound card
  if (port) port->Play({});
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}
