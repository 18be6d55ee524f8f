#include "game/world/songs/pillar_song.hpp"

#include <algorithm>

PillarSong::PillarSong(int pillarCount, RandomStream& random) {
  std::vector<std::pair<int32_t, int>> keyed;
  for (int pillar = 0; pillar < pillarCount; ++pillar) keyed.emplace_back(random.Next(), pillar);
  std::ranges::sort(keyed);
  for (const auto& [key, pillar] : keyed) _order.push_back(pillar);
}

bool PillarSong::IsLit(int pillar) const { return std::ranges::find(_order, pillar) - _order.begin() < _progress; }

PillarSong::HitResult PillarSong::Hit(int pillar) {
  if (_isSolved) return HitResult::AlreadySolved;
  if (IsLit(pillar)) return HitResult::Repeat;
  if (pillar != _order[size_t(_progress)]) {
    Restart();
    return HitResult::Wrong;
  }
  _isSolved = ++_progress == std::ssize(_order);
  return _isSolved ? HitResult::Solved : HitResult::Correct;
}

void PillarSong::MarkSolved() {
  _isSolved = true;
  Restart();
}
