#include "game/player/movement/dodge_run_point.hpp"

void DodgeRunPoint::Begin(Task<bool> runPoint) {
  const CompletionSource<bool> source(nullptr);
  if (auto old = std::exchange(_pending, source)) old->TrySet(false);
  Follow(std::move(runPoint), source).Detach();
}

std::optional<Task<bool>> DodgeRunPoint::TryGetRunPoint() const {
  return _pending ? std::optional(_pending->Task()) : std::nullopt;
}

Task<> DodgeRunPoint::Follow(Task<bool> runPoint, CompletionSource<bool> source) {
  bool hasCome = false;
  Finally tell{[&] {
    if (_pending == source) _pending.reset();
    source.TrySet(hasCome);
  }};
  hasCome = co_await runPoint;
}
