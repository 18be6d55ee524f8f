/*
 * Rolls a song from the block's random stream and checks the hero's strikes against it. The
 * constructor derives the answer from the song once, and Strike moves through that answer.
 */
#include "game/dungeons/logic/rooms/echoes/echoes_chord.hpp"

#include <algorithm>
#include <numeric>

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_portals.hpp"

namespace {
std::vector<int> RollSong(const Guid& blockGuid, std::string_view key, int gongs, int notes) {
  std::vector<int> song(size_t(gongs), 0);
  std::iota(song.begin(), song.end(), 0);
  DungeonRolls::Stream(blockGuid, key, "echo-chord").Shuffle(song);
  // Cutting a shuffled list of all gongs means that none occurs twice in a song.
  song.resize(size_t(std::min(gongs, notes)));
  return song;
}
}  // namespace

EchoesChord EchoesChord::RollHall(const Guid& blockGuid, std::string_view key, int floor) {
  return {RollSong(blockGuid, key, HallGongs, NotesFor(floor)), ReversedFor(floor), floor, HallGongs};
}

EchoesChord EchoesChord::RollShrine(const Guid& blockGuid, std::string_view key) {
  constexpr int EasiestFloor = 1;
  return {RollSong(blockGuid, key, ShrineGongs, ShrineGongs), false, EasiestFloor, ShrineGongs};
}

EchoesChord::EchoesChord(std::vector<int> song, bool reversed, int floor, int gongs)
    : _song(std::move(song)), _answer(_song), _reversed(reversed), _floor(floor), _gongs(gongs) {
  // The answer was copied from the member, because the parameter has already been moved from.
  if (reversed) std::ranges::reverse(_answer);
}

ChordStrike EchoesChord::Strike(int gong) {
  if (gong < 0 || gong >= _gongs || IsSolved()) return ChordStrike::Ignored;
  if (gong != _answer[size_t(_done)]) {
    // The wrong strike doesn't open the new try: with the answer 2, 0, 4, striking 2 and 2 leaves
    // nothing done.
    _done = 0;
    ++_mistakes;
    return ChordStrike::Wrong;
  }
  ++_done;
  return IsSolved() ? ChordStrike::Solved : ChordStrike::Correct;
}

int EchoesChord::PortalWave() const { return EchoesPortals::WaveAfter(_mistakes, _floor); }
