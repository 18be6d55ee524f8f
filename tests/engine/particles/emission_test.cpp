/*
 * Checks when particles are born and how curve and colour values are read from text. Births drives
 * an EmissionClock with frames of a fixed length and turns each reported delay into a time since
 * the start, so that the same emission can be compared at several frame rates. The value tests
 * read each short form, write it, read it again and then sample it at a given time and chance.
 */
#include "engine/particles/particle_emission.hpp"

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/particles/particle_color.hpp"
#include "tests/engine/particles/particle_fixture.hpp"

namespace {
// Returns the times at which particles are emitted, in seconds since the start.
std::vector<float> Births(const ParticleEmission& emission, float seconds, float frame, float duration = 1,
                          bool loops = false, float delay = 0, float metres = 0) {
  EmissionClock clock;
  QuickRandom random{1};
  clock.Start(delay);
  std::vector<float> times;
  float now = 0;
  // Counting whole frames avoids one too many or too few from summed rounding errors.
  for (int i = RoundToInt(seconds / frame); i > 0; --i) {
    now += frame;
    // The distance is spread evenly over the frames. The callback tells how long before the end of
    // the frame a particle was born, hence now - ago.
    clock.Advance(emission, {frame, metres * frame / seconds, duration, loops}, random,
                  [&](float ago) { times.push_back(now - ago); });
  }
  std::ranges::sort(times);
  return times;
}
void ExpectTimes(const std::vector<float>& times, const std::vector<float>& expected) {
  ASSERT_EQ(times.size(), expected.size());
  for (size_t i = 0; i < times.size(); ++i) EXPECT_NEAR(times[i], expected[i], 1e-3) << i;
}
}  // namespace

TEST(Emission, BirthsDontDependOnTheFrameRate) {
  const ParticleEmission rate{.RateOverTime = 4};
  const ParticleEmission way{.RateOverDistance = 2};
  const ParticleEmission bursts{.Bursts = {{.Count = 2}, {.Time = 0.5f, .Count = 1, .Cycles = 3, .Interval = 0.1f}}};
  for (float frame : {1 / 60.f, 1 / 20.f, 0.25f}) {
    SCOPED_TRACE(frame);
    // Two seconds are run, but a system that doesn't loop emits for its duration of 1: four
    // births, then none.
    ExpectTimes(Births(rate, 2, frame), {0.25f, 0.5f, 0.75f, 1});    // one round
    ExpectTimes(Births(rate, 2, frame, 1, true, 1.5f), {1.75f, 2});  // after its delay
    ExpectTimes(Births(way, 1, frame, 5, true, 0, 2), {0.25f, 0.5f, 0.75f, 1});
    ExpectTimes(Births(bursts, 1, frame), {0, 0, 0.5f, 0.6f, 0.7f});
    // The second burst is due at 0.5, 0.6 and 0.7, but the round ends at 0.55. The new round
    // brings its own two at once, and the births at 0.6 and 0.7 don't happen.
    ExpectTimes(Births(bursts, 1, frame, 0.55f, true), {0, 0, 0.5f, 0.55f, 0.55f});  // a new round ends the last burst
  }
}

TEST(Emission, CountsAreRoundedAndLeftToChance) {
  auto count = [](ParticleBurst burst) { return Births({.Bursts = {burst}}, 1, 0.1f).size(); };
  EXPECT_EQ(count({.Count = 17.42f}), 17);
  EXPECT_EQ(count({.Count = 24.85f}), 25);
  EXPECT_EQ(count({.Count = 0.2f}), 0);
  // A thousand cycles at a chance of 0.3 give 300 on average, with a standard deviation of about
  // 14.5, so the bounds are some four deviations away.
  size_t some = count({.Count = 1, .Cycles = 1000, .Interval = 0.001f, .Probability = 0.3f});
  EXPECT_GT(some, 240);
  EXPECT_LT(some, 360);
  size_t between = count({.Count = {2, 6}});
  EXPECT_GE(between, 2);
  EXPECT_LE(between, 6);
}

TEST(ParticleValues, HaveShortFormsInFiles) {
  auto curve = [](const char* text, float time, float chance) {
    JsonDocument document(text);
    DataReader reader("text");
    ParticleCurve value;
    reader.Read(value, document.Root());
    EXPECT_EQ(reader.Problems, std::vector<std::string>());
    EXPECT_EQ(ReadJson<ParticleCurve>(WriteJson(value)), value) << text;
    return value.At(time, chance);
  };
  EXPECT_EQ(curve("3", 0, 0), 3);
  EXPECT_EQ(curve("[2, 4]", 0, 0.5f), 3);
  EXPECT_EQ(curve("[[0, 1], [1, 0]]", 0.25f, 0), 0.75f);
  // At time 0.5 the low curve gives 0 and the high one 2. A chance of 0.5 picks 1 between them,
  // and times 10 makes 10.
  EXPECT_EQ(curve(R"({"low": [[0, 0], [1, 0]], "high": [[0, 1], [1, 3]], "times": 10})", 0.5f, 0.5f), 10);

  auto color = [](const char* text, float time, float chance) {
    auto value = ReadJson<ParticleColor>(text);
    EXPECT_EQ(ReadJson<ParticleColor>(WriteJson(value)), value) << text;
    return value.At(time, chance).ToString();
  };
  EXPECT_EQ(color(R"("#ff0000")", 0, 0), "#ff0000ff");
  EXPECT_EQ(color("[1, 0, 0, 1]", 0, 0), "#ff0000ff");
  EXPECT_EQ(color(R"(["#000000", "#ffffff"])", 0, 1), "#ffffffff");
  EXPECT_EQ(color(R"([[0, "#000000"], [1, "#ffffff00"]])", 1, 0), "#ffffff00");
  EXPECT_EQ(color(R"({"anyOf": [[0, "#000000"], [1, "#ffffff"]]})", 0, 1), "#ffffffff");
  EXPECT_EQ(color(R"({"low": [[0, "#000000"]], "high": [[0, "#ffffff"]]})", 0, 1), "#ffffffff");
  EXPECT_THROW(ReadJson<ParticleColor>(R"(["#000000"])"), std::runtime_error);
  EXPECT_THROW(ReadJson<ParticleCurve>(R"("much")"), std::runtime_error);
}
