/*
 * Makes short waves in memory and measures what is in them, as the samples themselves may differ
 * with the recipe's details. Make wraps one layer in a recipe, and Power tells how much of one
 * pitch a stretch of the wave holds, so most checks compare pitches or stretches with one another.
 * The last tests cover what the synthesizer's waves come from and go to: written melodies and WAV
 * files.
 */
#include "engine/sound/synth/synthesizer.hpp"

#include "engine/sound/synth/melody.hpp"
#include "tests/engine/sound/sound_fixture.hpp"

namespace {
SoundWave Make(SoundLayer layer, SoundForm form = {1, 1, false}, uint64_t seed = 1) {
  return Synthesize({.Layers = {std::move(layer)}, .Loudness = 0.5f, .Seed = seed}, form);
}

// Returns how strong a pitch is between two moments.
double Power(const SoundWave& wave, double pitch, double from = 0, double to = 1) {
  // Multiplies the wave by a cosine and a sine of the pitch, so that its phase doesn't matter. A
  // pure tone with peaks of 16384 gives about 8192. The wave must have one channel, as the index
  // serves as time, and the stretch must not be empty.
  double x = 0, y = 0;
  auto first = size_t(from * wave.Rate), last = std::min(size_t(to * wave.Rate), wave.Samples.size());
  for (size_t i = first; i < last; ++i) {
    double turn = 2 * std::numbers::pi * pitch * double(i) / wave.Rate;
    x += wave.Samples[i] * std::cos(turn);
    y += wave.Samples[i] * std::sin(turn);
  }
  return std::hypot(x, y) / double(last - first);
}
int Loudest(const SoundWave& wave) {
  int most = 0;
  for (int sample : wave.Samples) most = std::max(most, std::abs(sample));
  return most;
}
}  // namespace

TEST(Synthesizer, TonesAndStringsHaveTheirPitch) {
  for (auto source : {SoundSourceKind::Tone, SoundSourceKind::String}) {
    for (float pitch : {110.f, 440.f, 1318.5f}) {
      SoundWave wave = Make({.Source = source, .Hold = 1, .Decay = 3, .Pitch = Curve::Constant(pitch)});
      EXPECT_EQ(wave.Samples.size(), 44100);
      EXPECT_NEAR(Loudest(wave), 16384, 40);
      double heard = Power(wave, pitch);
      // Twenty cents are about 1.2 percent, or 1.3 Hz at 110. A full second of sound is long
      // enough to tell such pitches apart.
      for (double cents : {-20., 20.})
        EXPECT_LT(Power(wave, pitch * std::exp2(cents / 1200)), heard) << int(source) << " " << pitch;
    }
  }
}

TEST(Synthesizer, FollowsItsRecipe) {
  // With beats of 0.25 the a4 begins at 0, the e5 at 0.25, the rest at 0.5 and the chord at 0.75;
  // the bar takes no time. The stretches below begin a little late, at 0.27 and 0.55, to let the
  // note before decay.
  SoundWave melody = Make({.Decay = 0.01f, .Notes = "a4 e5 | - a4+c#5", .Beat = 0.25f});
  EXPECT_GT(Power(melody, 440, 0, 0.25), 20 * Power(melody, 659.26, 0, 0.25));
  EXPECT_GT(Power(melody, 659.26, 0.27, 0.5), 20 * Power(melody, 440, 0.27, 0.5));
  EXPECT_LT(Power(melody, 440, 0.55, 0.75), 50);
  EXPECT_GT(Power(melody, 554.37, 0.75, 1), 1000);

  SoundWave hum = Make({.Source = SoundSourceKind::Noise, .Hold = 1, .Lowpass = Curve::Constant(300)});
  double low = 0, high = 0;
  for (double pitch = 50; pitch < 250; pitch += 7) {
    low += Power(hum, pitch);
    // Probes 1000 to 4920, far above the limit of 300, as often as the low pitches.
    high += Power(hum, pitch * 20);
  }
  EXPECT_GT(low, high * 30);

  SoundWave left = Make({.Pan = -1}, {.Length = 0.1f, .Channels = 2});
  // The odd samples are the right channel.
  for (size_t i = 1; i < left.Samples.size(); i += 2) ASSERT_EQ(left.Samples[i], 0);
  EXPECT_EQ(left.Length(), 0.1);
}

TEST(Synthesizer, LoopsHaveNoSeamAndSeedsMakeVariants) {
  // Lasts from 0.5 to 1.5, with full strength until 1.2. In a loop of one second the part after 1
  // is laid over the start, so the first 0.2 seconds are at full strength; without a loop they are
  // silent.
  SoundLayer hum{.Start = 0.5f, .Attack = 0.1f, .Hold = 0.6f, .Decay = 0.3f, .Pitch = Curve::Constant(200)};
  SoundWave loop = Make(hum, {1, 1, true});
  EXPECT_GT(Power(loop, 200, 0, 0.2), 1000) << "what sounds on is heard at the start";
  EXPECT_LT(std::abs(loop.Samples.front() - loop.Samples.back()), 600);
  EXPECT_LT(Power(Make(hum), 200, 0, 0.2), 1);

  SoundLayer gravel{.Source = SoundSourceKind::Noise, .Times = 5, .Within = 0.5f, .Scatter = 0.5f};
  EXPECT_EQ(Make(gravel).Samples, Make(gravel).Samples);
  EXPECT_NE(Make(gravel).Samples, Make(gravel, {1, 1, false}, 2).Samples);
}

TEST(Synthesizer, AnEndlessNoiseIsAsLoudWhereItsRoundBeginsAnew) {
  SoundWave wind = Make({.Source = SoundSourceKind::Noise, .Endless = true}, {3, 1, true});
  auto loudness = [&](double from, double to) {
    double power = 0;
    for (size_t i = size_t(from * wind.Rate); i < size_t(to * wind.Rate); ++i)
      power += wind.Samples[i] * wind.Samples[i];
    // Divides by the time, so that windows of 0.1 and 2 seconds can be compared.
    return std::sqrt(power / (to - from));
  };
  for (double at = 0; at < 0.8; at += 0.1) EXPECT_NEAR(loudness(at, at + 0.1) / loudness(1, 3), 1, 0.1) << at;
}

TEST(Melody, TellsWhatIsNoNote) {
  // 1.5 for the a4, 1 for the rest and 2 for the chord, whose notes share their time.
  EXPECT_EQ(Melody("a4:1.5 | - c5+e5:2").Beats, 4.5f);
  for (const char* wrong : {"h4", "a", "a9", "a4:", "a4:x", "a4:-1", "a4++", "4"})
    EXPECT_THROW(Melody{wrong}, std::invalid_argument) << wrong;
}

TEST(SoundWave, WavFilesComeBackAndBadOnesAreRefused) {
  SoundWave wave{22050, 2, {1, -2, 300, -32768}};
  const std::string file = wave.ToWav();
  SoundWave read = SoundWave::FromWav(file);
  EXPECT_EQ(std::tie(read.Rate, read.Channels, read.Samples), std::tie(wave.Rate, wave.Channels, wave.Samples));
  // Of the 8 bytes of samples 5 are left. A moment takes 4 bytes, two for either channel, so one
  // moment of 2 samples remains.
  EXPECT_EQ(SoundWave::FromWav(file.substr(0, file.size() - 3)).Samples.size(), 2) << "cut off: whole moments are left";
  std::string wrong = file;
  wrong[34] = 24;  // bits per sample
  for (std::string_view bad : {std::string_view(wrong), std::string_view(file).substr(0, 40), std::string_view("RIFF")})
    EXPECT_THROW(SoundWave::FromWav(bad), std::runtime_error);
}
