// Groups through which sounds go on their way to the ear, and moods that colour them.
#pragma once
#include "engine/assets/asset.hpp"
#include "engine/core/name.hpp"

// Its name tells what it is for: "Music". In files: {"$type": "MixerGroup", "$name": "Music", "$address":
// "mixer/Music", "into": "mixer/Master", "volumeParameter": "MusicVolume", "lowpassParameter": "MusicLowpass"}
class MixerGroup : public Asset {
 public:
  Ptr<MixerGroup> Into;                    // through which it goes on; none for the last one
  float Volume = 0;                        // in decibels, before what code and snapshots say
  Name VolumeParameter, LowpassParameter;  // see SoundMixer::Set
  void Describe(Fields& f) override;
};

struct MixerLevel {
  float Volume = 0;       // in decibels; at -80 and below nothing is left
  float Lowpass = 22000;  // what lies above so many hertz is muffled; 22000: nothing
  void Describe(Fields& f);
  friend constexpr bool operator==(MixerLevel, MixerLevel) = default;
};

// Levels of some groups, to which the others are left as they are: for a paused game, a talk.
class MixerSnapshot : public Asset {
 public:
  struct Group {
    Ptr<MixerGroup> Which;
    MixerLevel Level;
    void Describe(Fields& f);
  };
  std::vector<Group> Groups;
  void Describe(Fields& f) override;
};

// What code sets and what a snapshot says add up: neither changes the other.
namespace SoundMixer {
void Set(Name parameter, float value);  // decibels or hertz
float Get(Name parameter, float otherwise);

// In real time, also while the game is paused. A later call takes over from where the levels are.
void MoveTo(const MixerSnapshot& snapshot, float seconds);

struct Heard {
  float Gain = 1;  // 0 to 1, or more
  float Lowpass = 22000;
};
Heard Through(const MixerGroup* group);  // with all that it goes on through
}  // namespace SoundMixer
