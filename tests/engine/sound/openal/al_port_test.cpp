// What is heard, mixed into memory.
#include "engine/sound/openal/al_port.hpp"

#include "engine/platform/files.hpp"
#include "tests/engine/sound/sound_fixture.hpp"
#include "tests/logged.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
struct AlPortTest : SoundTest {
  static constexpr double Silence = 2;  // the library adds a little noise
  AlPort* Port;
  AlPortTest() {
    auto port = AlPort::OpenMemory();
    Port = port.get();
    Sound::SetPort(std::move(port));
    World->Create("ear").Add<SoundListener>();
  }

  struct Ears {
    double Left, Right;
    double Both() const { return Left + Right; }
  };
  Ears Hear(double seconds) {  // how loud it is, frame by frame
    Ears heard{};
    size_t count = 0;
    for (int i = RoundToInt(seconds * 60); i > 0; --i) {
      FrameLoop::Step(1. / 60);
      auto samples = Port->Hear(1. / 60);
      for (size_t k = 0; k < samples.size(); k += 2) {
        heard.Left += std::abs(samples[k]);
        heard.Right += std::abs(samples[k + 1]);
      }
      count += samples.size() / 2;
    }
    return {heard.Left / double(count), heard.Right / double(count)};
  }
  SoundSource& Play(SoundSource& source) {
    source.Echoes = false;
    source.Play();
    Hear(0.1);  // by then it is made
    return source;
  }
};
}  // namespace

TEST_F(AlPortTest, ComesFromItsSideAndEnds) {
  Play(Source(Tone(0.5f), {1, 0, 0}));
  Ears right = Hear(0.3);
  EXPECT_GT(right.Right, 1000);
  EXPECT_GT(right.Right, right.Left * 3);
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

TEST_F(AlPortTest, MuffledGroupsLoseTheirHighTones) {
  auto group = Assets::Create<MixerGroup>("FX");
  group->LowpassParameter = "FxLowpass";
  SoundSource& high = Source(Tone(9, 9000));
  high.Output = group;
  Play(high);
  double open = Hear(0.2).Both();
  SoundMixer::Set("FxLowpass", 800);
  Hear(0.1);
  EXPECT_LT(Hear(0.2).Both(), open * 0.15);
}

TEST_F(AlPortTest, ManySoundsAtOnceAndLostClips) {
  for (int i = 0; i < 80; ++i) Source(Tone(1, 200 + float(i) * 10)).Play();
  SoundSource& lost = Source(Tone(9));
  lost.Priority = 0;
  Play(lost);
  EXPECT_GT(Hear(0.3).Both(), 1000);
  Assets::Destroy(*lost.Clip);
  Hear(3);  // and what the room gives back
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
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("no sound")));
  Assets::DropAll();
}

TEST(AlCard, SilenceWithoutASoundCard) {
  testing::internal::CaptureStderr();
  auto port = AlPort::OpenCard();  // there may be one
  if (port) port->Play({});
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}
