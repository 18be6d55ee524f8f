#include "game/combat/statuses/freezing.hpp"

#include "game/combat/health/health.hpp"
#include "game/combat/statuses/reactions.hpp"
#include "game/combat/statuses/status_notice.hpp"
#include "game/enemies/framework/boss.hpp"

bool Freezing::TryFreeze(ADot& freezable, ADot& wet) {
  if (_frozen || _body.Find<IBoss>()) return false;
  const auto used = Reactions::UseUp(freezable, wet);
  if (!used) return false;

  EndAfter(used->Duration).Detach();  // first, so that nothing that fails below can leave the body frozen
  StatusNotice::Frozen.Unlock(_body);
  StatusNotice::Frozen.PlaySound(_body.Tf().Position());
  SetFrozen(true);
  if (_frozen) _ice.Close();  // a listener may have ended it
  return true;
}

Task<> Freezing::EndAfter(float seconds) {
  _frozenCanceller = CancelSource::Linked(this);
  co_await Wait::Seconds(seconds, _frozenCanceller);
  End();
}

void Freezing::End() {
  if (!_frozen) return;
  _frozenCanceller.Cancel();
  if (const auto health = _body.Find<Health>(); health && !health->IsAlive()) {
    _ice.Shatter();
    return;
  }
  _ice.Open();
  SetFrozen(false);
}

void Freezing::SetFrozen(bool frozen) {
  _frozen = frozen;
  Changed.RaiseGuarded();
}
