// Groups of sounds with a level each, and snapshots that change several levels at once.
#pragma once
#include "engine/assets/asset.hpp"
#include "engine/core/name.hpp"

// Sounds of one kind, such as "Music". In files:
//   {"$type": "MixerGroup", "$name": "Music", "$address": "mixer/Music", "into": "mixer/Master",
//    "volumeParameter": "MusicVolume", "lowpassParameter": "MusicLowpass"}
class MixerGroup : public Asset {
 public:
  Ptr<MixerGroup> Into;                    // the group that its sounds pass through next; null for the last one
  float Volume = 0;                        // in decibels; parameters and snapshots add to it
  Name VolumeParameter, LowpassParameter;  // see SoundMixer::Set
  void Describe(Fields& f) override;
};

struct MixerLevel {
  float Volume = 0;       // in decibels; silent at -80 and below
  float Lowpass = 22000;  // in hertz; higher frequencies are muffled. 22000: none are
  void Describe(Fields& f);
  friend constexpr bool operator==(MixerLevel, MixerLevel) = default;
};

// Levels of some groups, for example for a paused game or a dialogue. All other groups return to their own levels.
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

// The volumes that code sets as parameters and those of the current snapshot add up: neither overwrites the other. Of
// lowpass frequencies, the lowest applies.
namespace SoundMixer {
void Set(Name parameter, float value);  // decibels or hertz
float Get(Name parameter, float otherwise);

// Fades to the snapshot's levels, in real time even while the game is paused. A later call starts from the current
// levels.
void MoveTo(const MixerSnapshot& snapshot, float seconds);

struct Heard {
  float Gain = 1;  // a factor; may be above 1
  float Lowpass = 22000;
};
Heard Through(const MixerGroup* group);  // the total effect of the group and of all groups that it leads into
}  // namespace SoundMixer
