// Describes a sound as layers of simple sounds, in text:
//
//   {"$type": "SoundClip", "$name": "knock", "length": 0.4, "layers": [
//     {"source": "Tone", "pitch": [[0, 190], [0.1, 140]], "decay": 0.25, "partials": [[1, 1], [2.7, 0.4, 0.1]]},
//     {"source": "Noise", "decay": 0.03, "lowpass": 2500}]}
//
// Times are in seconds, pitches in hertz. All fields are plain values, so that worker threads can use copies.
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

struct SoundPartial {  // in files: [ratio to the pitch, level], or [ratio, level, seconds in which it dies away]
  float Ratio = 1, Level = 1, Decay = 0;
};
void ReadValue(SoundPartial& to, const JsonNode& from, DataReader& reader);
void WriteValue(const SoundPartial& from, DataWriter& writer);

struct SoundWobble {
  float Rate = 0;   // times a second
  float Depth = 0;  // in semitones for Vibrato, from 0 to 1 for Tremolo
  void Describe(Fields& f);
};

struct SoundLayer {
  SoundSourceKind Source = SoundSourceKind::Tone;
  float Level = 1;
  float Pan = 0;      // -1: left, 1: right
  bool Wide = false;  // the two channels get different noise

  float Start = 0, Attack = 0.002f, Hold = 0, Decay = 0.2f;  // Decay: the time in which it fades to 0.001
  Curve Swell;                                               // factor for the level over time
  SoundWobble Tremolo, Vibrato;
  bool Endless = false;  // only in a looping clip: sounds all the time, and its end fades into its start

  Curve Pitch = Curve::Constant(220);  // over time; a String keeps its first pitch
  std::vector<SoundPartial> Partials;  // if empty, one sine
  float Damping = 0.3f;                // for String: from 0 (bright) to 1 (dull)

  Curve Lowpass, Highpass;  // cutoff frequencies over time
  float Resonance = 0;      // of both filters, 0 to 1

  // A layer can sound `Times` times: first at Start, then at random moments in the next `Within` seconds. For gravel,
  // coins, crickets.
  int Times = 1;
  float Within = 0, Scatter = 0;  // Scatter: how much pitch and level differ, 0 to 1; in melodies, timing and level

  // A layer can also play a melody: "e4:2 - g4+b4 |". A note lasts one beat, e4:2 lasts two; - is a rest, + joins notes
  // to a chord, | is ignored.
  std::string Notes;
  float Beat = 0.5f;  // in seconds
  int Rounds = 1;     // how many times the melody is played
  float Overlap = 0;  // how many beats each note is held beyond its length
  void Describe(Fields& f);
};

struct SoundRecipe {
  std::vector<SoundLayer> Layers;
  float Loudness = 0.7f;            // peak level, 0 to 1
  float Echo = 0, EchoSeconds = 1;  // level and length of the room's echo
  uint64_t Seed = 1;                // another seed makes a variant of the same sound
  void Describe(Fields& f);
};
