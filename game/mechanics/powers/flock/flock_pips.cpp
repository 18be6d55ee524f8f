/*
 * Keeps the pips on the target's ring in step with its feather count, and touches them only when
 * something changed. TornOut merely notes the loss; the next Show starts the flash or drops the
 * note.
 */
#include "game/mechanics/powers/flock/flock_pips.hpp"

#include "game/player/input/player_target_finder.hpp"
#include "game/player/interaction/interactable_indicator.hpp"

void FlockPips::TornOut(AI& enemy, int count) {
  if (_shown.Enemy == &enemy) _torn = Torn{&enemy, count, {}};
}

void FlockPips::SetTo(const Shown& now, int max, int flashFrom, int flashTo) {
  if (now.Ring)
    _pips->Set(now.Ring->Tf(), now.Count, max, flashFrom, flashTo);
  else if (_shown.Ring)
    _pips->Hide();
  _shown = now;
}

void FlockPips::Show(const PlayerTargetFinder& finder, Ref<AI> target, int count, int max) {
  if (!_pips) return;
  Shown now{target, target ? finder.CurrentIndicator() : nullptr, count};
  const bool isTorn = _torn && target && _torn->Enemy == target;
  if (_torn && !_torn->FlashesUntil) {
    _torn->FlashesUntil = Time::Now() + _pips->FlashDuration();
    if (isTorn && now.Ring) {
      SetTo(now, max, count, _torn->Count);
      return;
    }
    _torn.reset();
  }
  // Keeps the ring while the flash lasts, even though the count may already be 0.
  const bool flashes = isTorn && _torn && now.Ring == _shown.Ring && Time::Now() < *_torn->FlashesUntil;
  if (count < 1 && !flashes) now.Ring = nullptr;
  if (now == _shown) return;
  // Only growth on the same enemy flashes: from 2 to 3 feathers, the range is 2 to 3. A new target
  // gets an empty range.
  const bool hasMore = now.Enemy == _shown.Enemy && _shown.Count >= 0 && count > _shown.Count;
  SetTo(now, max, hasMore ? _shown.Count : count, count);
}
