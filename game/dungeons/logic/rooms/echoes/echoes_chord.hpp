// A song for some gongs. The hero strikes them in the order of the song, but in a hall from floor 7 on in the reverse
// order.
#pragma once
#include <string_view>
#include <vector>

#include "engine/core/guid.hpp"

enum class ChordStrike { Ignored, Correct, Wrong, Solved };

class EchoesChord {
 public:
  static constexpr int HallGongs = 5, ShrineGongs = 3;
  static int NotesFor(int floor) { return floor < 7 ? 3 : floor == 7 ? 4 : 5; }
  static bool ReversedFor(int floor) { return floor >= 7; }

  static EchoesChord RollHall(const Guid& blockGuid, std::string_view key, int floor);
  static EchoesChord RollShrine(const Guid& blockGuid, std::string_view key);  // the same difficulty on every floor
  EchoesChord(std::vector<int> song, bool reversed, int floor, int gongs);

  const std::vector<int>& Song() const { return _song; }  // numbers of gongs, each at most once
  const std::vector<int>& Answer() const { return _answer; }
  bool Reversed() const { return _reversed; }
  int Needed() const { return int(_song.size()); }
  int Done() const { return _done; }          // correct strikes in this try
  int Mistakes() const { return _mistakes; }  // in all tries
  bool IsSolved() const { return _done >= Needed(); }
  int PortalWave() const;  // the wave called by the last mistake; -1: none

  ChordStrike Strike(int gong);  // a wrong strike starts the try again
  void Solve() { _done = Needed(); }

 private:
  std::vector<int> _song, _answer;
  bool _reversed;
  int _floor, _gongs;
  int _done = 0, _mistakes = 0;
};
