// How a sound is made of simple ones, in text:
//
//   {"$type": "SoundClip", "$name": "knock", "length": 0.4, "layers": [
//     {"source": "Tone", "pitch": [[0, 190], [0.1, 140]], "decay": 0.25, "partials": [[1, 1], [2.7, 0.4, 0.1]]},
//     {"source": "Noise", "decay": 0.03, "lowpass": 2500}]}
//
// Times are seconds, pitches hertz. Only plain values, since workers make the sounds.
#pragma once
#include <string>
#include <vector>

#include "engine/math/curve.hpp"

class Fields;

enum class SoundSourceKind : uint8_t {
  Tone,  // sines
  Noise,
  String,  // plucked
};

struct SoundPartial {  // in files: [times the pitch, level], and how long it takes to die away if it is its own
  float Ratio = 1, Level = 1, Decay = 0;
};
void ReadValue(SoundPartial& to, const JsonNode& from, DataReader& reader);
void WriteValue(const SoundPartial& from, DataWriter& writer);

struct SoundWobble {
  float Rate = 0;   // a second
  float Depth = 0;  // of a pitch in half tones, of a level from 0 to 1
  void Describe(Fields& f);
};

struct SoundLayer {
  SoundSourceKind Source = SoundSourceKind::Tone;
  float Level = 1;
  float Pan = 0;      // -1: left, 1: right
  bool Wide = false;  // the noise differs from ear to ear

  float Start = 0, Attack = 0.002f, Hold = 0, Decay = 0.2f;  // it dies away to a thousandth
  Curve Swell;                                               // times its level, from its start on
  SoundWobble Tremolo, Vibrato;
  bool Endless = false;  // in a clip that loops: it sounds all the time, and its end melts into its start

  Curve Pitch = Curve::Constant(220);  // from its start on
  std::vector<SoundPartial> Partials;  // one sine without any
  float Damping = 0.3f;                // of a string: how dull it is, 0 to 1

  Curve Lowpass, Highpass;  // where it is cut off, from its start on
  float Resonance = 0;      // of both, 0 to 1

  // It can sound many times, spread at random over some seconds: gravel, coins, crickets.
  int Times = 1;
  float Within = 0, Scatter = 0;  // the second: how much pitch and level differ, 0 to 1

  // Or as a melody: "e4:2 - g4+b4 |" plays one beat or as many as it says; - is a rest, + joins notes to a chord.
  std::string Notes;
  float Beat = 0.5f;  // in seconds
  int Rounds = 1;     // how often the melody is played
  float Overlap = 0;  // how many beats notes are held beyond their own
  void Describe(Fields& f);
};

struct SoundRecipe {
  std::vector<SoundLayer> Layers;
  float Loudness = 0.7f;            // of its loudest moment, 0 to 1
  float Echo = 0, EchoSeconds = 1;  // how much of a room there is, and how long that sounds on
  uint64_t Seed = 1;                // equal ones with other seeds are variants
  void Describe(Fields& f);
};
