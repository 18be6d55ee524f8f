/*
 * Works out how loud and how muffled a group of sounds is heard. Parameters set by code and the
 * levels of the current snapshot are kept in one shared state, and a frame system advances the
 * fade between snapshots. Through reads that state on each call and follows the chain of groups,
 * adding up decibels and keeping the lowest lowpass frequency.
 */
#include "engine/sound/mixer.hpp"

#include "engine/core/frame_loop.hpp"
#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/math/scalar.hpp"

REGISTER_TYPE(MixerGroup);
REGISTER_TYPE(MixerSnapshot);

void MixerGroup::Describe(Fields& f) {
  f("into", Into);
  f("volume", Volume);
  f("volumeParameter", VolumeParameter);
  f("lowpassParameter", LowpassParameter);
}
void MixerLevel::Describe(Fields& f) {
  f("volume", Volume);
  f("lowpass", Lowpass);
}
void MixerSnapshot::Group::Describe(Fields& f) {
  f("group", Which);
  f("level", Level);
}
void MixerSnapshot::Describe(Fields& f) { f("groups", Groups); }

namespace {
constexpr float Nothing = -80, Open = 22000;

struct Moving {  // the level that snapshots give to a group, fading from From to To
  Ref<const MixerGroup> Group;
  MixerLevel From, To;
  MixerLevel At(float share) const {
    // Frequencies fade by equal ratios, not equal steps: halfway from 22000 to 220 is 2200. This
    // needs both ends above 0.
    return {Lerp(From.Volume, To.Volume, share), From.Lowpass * std::pow(To.Lowpass / From.Lowpass, share)};
  }
};

struct State {
  std::unordered_map<Name, float> Parameters;
  // A group stays here after its first snapshot, so that it can fade back to the default level.
  std::vector<Moving> Levels;
  float Share = 1, Seconds = 0;  // Share: progress of the fade, from 0 to 1; Seconds: its whole duration
};
State& Now() {
  static auto& state = *new State;
  return state;
}
START_UP(ResetStatics, [] { Now() = {}; });

const FrameSystem move{Phase::PreUpdate, 0, [] {
                         // The check also prevents a division by zero, as MoveTo sets Share to 1
                         // when there is no duration.
                         if (Now().Share < 1) Now().Share += float(Time::Delta(Clock::Real)) / Now().Seconds;
                         Now().Share = std::min(Now().Share, 1.f);
                       }};
}  // namespace

void SoundMixer::Set(Name parameter, float value) { Now().Parameters[parameter] = value; }

float SoundMixer::Get(Name parameter, float otherwise) {
  auto found = Now().Parameters.find(parameter);
  return found == Now().Parameters.end() ? otherwise : found->second;
}

void SoundMixer::MoveTo(const MixerSnapshot& snapshot, float seconds) {
  auto& levels = Now().Levels;
  // The level reached so far becomes the new start, so a fade that is interrupted doesn't jump.
  // The empty target returns groups that the new snapshot doesn't name to 0 decibels and an open
  // lowpass.
  for (Moving& level : levels) level = {level.Group, level.At(Now().Share), {}};
  for (auto& [group, level] : snapshot.Groups) {
    auto known = std::ranges::find(levels, group, &Moving::Group);
    if (known == levels.end()) known = levels.insert(known, {group, {}, {}});
    // The lower limit keeps the ratio in Moving::At above 0.
    known->To = {level.Volume, std::clamp(level.Lowpass, 10.f, Open)};
  }
  Now().Seconds = seconds;
  Now().Share = seconds > 0 ? 0 : 1;
}

SoundMixer::Heard SoundMixer::Through(const MixerGroup* group) {
  float volume = 0;
  Heard heard{.Lowpass = Open};
  // Without a group, the sound is unchanged: gain 1 and an open lowpass.
  for (; group; group = group->Into.Get()) {
    auto moving = std::ranges::find_if(Now().Levels, [&](Moving& level) { return level.Group.Get() == group; });
    MixerLevel mood = moving == Now().Levels.end() ? MixerLevel() : moving->At(Now().Share);
    float set = group->VolumeParameter ? Get(group->VolumeParameter, 0) : 0;
    // A gain of 0 survives the multiplication at the end, so one silent group mutes the chain even
    // if others add volume.
    if (mood.Volume <= Nothing || set <= Nothing) heard.Gain = 0;
    volume += group->Volume + mood.Volume + set;
    heard.Lowpass = std::min(heard.Lowpass, mood.Lowpass);
    if (group->LowpassParameter) heard.Lowpass = std::min(heard.Lowpass, Get(group->LowpassParameter, Open));
  }
  // Decibels to a factor: -10, -4 and -6 add up to -20, which gives 0.1.
  heard.Gain *= std::pow(10.f, volume / 20);
  return heard;
}
