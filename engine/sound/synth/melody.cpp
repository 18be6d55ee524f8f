/*
 * Turns melody text into notes with a pitch, a start and a length. The constructor cuts the text
 * into words, lets PitchOf work out each note, and moves Beats on after every word, so Beats is
 * both the next start and, at the end, the total.
 */
#include "engine/sound/synth/melody.hpp"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <stdexcept>

// Returns the frequency of a note such as "f#4" (letter, sharp, octave), or 0 if it is invalid. a4 has 440 Hz.
static float PitchOf(std::string_view note) {
  constexpr int HalfTones[] = {9, 11, 0, 2, 4, 5, 7};  // semitones above c, for the letters a to g
  if (note.size() < 2 || note[0] < 'a' || note[0] > 'g') return 0;
  int tone = HalfTones[note[0] - 'a'];
  note.remove_prefix(1);
  if (note[0] == '#') {
    ++tone;
    note.remove_prefix(1);
  }
  if (note.size() != 1 || note[0] < '0' || note[0] > '8') return 0;
  // a4 is 9 half tones above c4, hence the 9: c4 gives 440 * 2^(-9/12), about 261.6 Hz.
  return 440 * std::exp2(float(tone - 9 + (note[0] - '4') * 12) / 12);
}

Melody::Melody(std::string_view text) {
  while (!text.empty()) {
    std::string_view word = text.substr(0, text.find(' '));
    text.remove_prefix(std::min(word.size() + 1, text.size()));
    if (word.empty() || word == "|") continue;
    auto wrong = [&] { return std::invalid_argument(fmt::format("\"{}\" is no note", word)); };
    float length = 1;
    std::string_view notes = word;
    if (auto colon = word.find(':'); colon != word.npos) {
      notes = word.substr(0, colon);
      auto [end, error] = std::from_chars(word.data() + colon + 1, word.data() + word.size(), length);
      // Written as !(length > 0) so that "nan", which from_chars accepts, is refused too.
      if (error != std::errc() || end != word.data() + word.size() || !(length > 0)) throw wrong();
    }
    while (notes != "-" && !notes.empty()) {
      std::string_view note = notes.substr(0, notes.find('+'));
      notes.remove_prefix(std::min(note.size() + 1, notes.size()));
      float pitch = PitchOf(note);
      if (pitch == 0) throw wrong();
      Notes.push_back({pitch, Beats, length});
    }
    // Notes of a chord share a start, since this comes after them: "e4:2 - g4+b4" starts at 0, 3
    // and 3 and has 4 beats.
    Beats += length;
  }
}
