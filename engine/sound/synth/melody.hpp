// Reads melodies: "e4:2 - g4+b4 |".
#pragma once
#include <string_view>
#include <vector>

struct MelodyNote {
  float Pitch;          // in hertz
  float Start, Length;  // in beats
};

struct Melody {
  explicit Melody(std::string_view text);  // throws std::invalid_argument that names a word that isn't a note
  std::vector<MelodyNote> Notes;
  float Beats = 0;  // length of the whole melody, rests included
};
