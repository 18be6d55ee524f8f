/*
 * Remembers noticed markers in two places: a set for the current attempt, and a store that is kept
 * when the attempt ends. Notice fills both, and Look weighs them up for the map. Begin has to come
 * first, since without a store nothing is noticed or remembered.
 */
#include "game/dungeons/logic/map/map_memory.hpp"

#include <fmt/format.h>

#include <utility>

std::string MapMemory::LayoutKey(uint64_t layoutHash) { return fmt::format("{:016x}", layoutHash); }

std::string MapMemory::IdOf(const Guid& block, std::string_view key) {
  return KeySpot{-1, block, std::string(key)}.Id();
}

void MapMemory::Begin(std::unique_ptr<IMapMemoryStore> store, std::string layout) {
  _attempt.clear();
  _store = std::move(store);
  _layout = std::move(layout);
  // Notice uses `_store` without a check, so no attempt may run with a null store.
  _inAttempt = HasPlan();
}

void MapMemory::End() {
  _attempt.clear();
  _inAttempt = false;
}

void MapMemory::Forget() { *this = {}; }

bool MapMemory::Notice(const Guid& block, std::string_view key) {
  if (!_inAttempt || key.empty() || !block || !_attempt.insert(IdOf(block, key)).second) return false;
  // Keys seen under another layout are dropped first, or SeenBefore would count them for this one.
  if (_store->LayoutOf(block) != _layout) _store->Reset(block, _layout);
  _store->MarkSeen(block, key);
  return true;
}

int MapMemory::NoticeAll(std::span<const MapMarker> markers, const std::function<bool(const Guid& block)>& reveals) {
  int noticed = 0;
  for (const MapMarker& marker : markers)
    if (reveals(marker.Block()) && Notice(marker.Block(), marker.Key())) ++noticed;
  return noticed;
}

bool MapMemory::SeenThisAttempt(const Guid& block, std::string_view key) const {
  return _inAttempt && _attempt.contains(IdOf(block, key));
}

bool MapMemory::SeenBefore(const Guid& block, std::string_view key) const {
  return _store && _store->LayoutOf(block) == _layout && _store->IsSeen(block, key);
}

MapMarkerLook MapMemory::Look(const Guid& block, std::string_view key, bool usedThisAttempt) const {
  if (usedThisAttempt) return MapMarkerLook::Hidden;
  // Has to come before SeenBefore, which also holds for markers of this attempt because Notice
  // stores them at once.
  if (SeenThisAttempt(block, key)) return MapMarkerLook::Current;
  if (!SeenBefore(block, key)) return MapMarkerLook::Hidden;
  return _inAttempt ? MapMarkerLook::Remembered : MapMarkerLook::Current;
}
