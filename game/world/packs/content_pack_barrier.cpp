/*
 * Blocks a path with objects that are active while a content pack isn't ready, and offers the
 * download when the hero uses the barrier or runs into it. Refresh derives the blocking state from
 * the pack's status once the pack service is initialized, on status changes and when an offer
 * ends. A shared table maps the blockers' colliders to their barrier, so that a bump can find it
 * from the collider alone.
 */
#include "game/world/packs/content_pack_barrier.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/table.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/physics/collider.hpp"
#include "engine/physics/contacts.hpp"
#include "game/content/content_packs.hpp"
#include "game/content/packs/content_pack.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(ContentPackBarrier);

namespace {
Table<Ref<Collider>, Ref<ContentPackBarrier>> byBlocker;
START_UP(ResetStatics, [] { byBlocker.Clear(); });
}  // namespace

Ref<ContentPackBarrier> ContentPackBarrier::TryFindBlocking(const Collider& collider) {
  const auto* barrier = byBlocker.Find(&const_cast<Collider&>(collider));
  return barrier && *barrier && (*barrier)->IsBlocking() ? *barrier : nullptr;
}

void ContentPackBarrier::OnEnabled() {
  for (auto blocker : _blockers) {
    if (!blocker) continue;
    for (auto collider : blocker->FindAllBelow<Collider>(true)) {
      byBlocker[collider] = this;
      _blockerColliders.push_back(collider);
    }
  }
  Facade::ContentPacks->StatusChanged.Add(this, &ContentPackBarrier::OnStatusChanged);
  RefreshWhenReady().Detach();
}

void ContentPackBarrier::OnDisabled() {
  if (Facade::ContentPacks) Facade::ContentPacks->StatusChanged.Remove(this);
  // An entry is removed only if it still points to this barrier, since another one that shares the
  // collider may have overwritten it.
  for (auto& collider : std::exchange(_blockerColliders, {}))
    if (auto* owner = byBlocker.Find(collider); owner && *owner == this) byBlocker.Remove(collider);
}

Task<> ContentPackBarrier::RefreshWhenReady() {
  co_await Facade::ContentPacks->InitializeAsync();
  // The barrier may have been destroyed during the wait.
  if (Alive()) Refresh();
}

void ContentPackBarrier::OnStatusChanged(const ContentPackStatus& status) {
  if (_pack && status.PackId == _pack->Id()) Refresh();
}

void ContentPackBarrier::Refresh() {
  _isBlocking = _pack && !Facade::ContentPacks->GetStatus(_pack->Id()).IsReady();
  for (auto blocker : _blockers)
    if (blocker) blocker->SetActive(_isBlocking);
}

Task<> ContentPackBarrier::AskAsync() {
  if (_isAsking || !_pack) co_return;
  _isAsking = true;
  // Runs however the coroutine ends from here on, so _isAsking can't stay set and keep CanInteract
  // false for good.
  const Finally close{[&] {
    _isAsking = false;
    if (Alive()) Refresh();
  }};
  co_await Facade::ContentPacks->EnsureReadyAsync(_pack->Id(), ContentPackPlace::Barrier);
}

void ContentPackBarrier::Describe(Fields& f) {
  f("pack", _pack);
  f("blockers", _blockers);
}

// On the hero: running into a barrier also offers the download, but only once while he keeps pushing against it.
class ContentPackBarrierBump : public Component {
 public:
  void OnControllerHit(const ControllerHit& hit) override {
    const auto barrier = hit.Collider ? ContentPackBarrier::TryFindBlocking(*hit.Collider) : nullptr;
    if (!barrier) return;
    const double before = std::exchange(_touchedAt, Time::Now());
    // Both exchanges run at each touch, even if no offer follows: steady pushing keeps moving
    // _touchedAt on, so the gap stays short. With 1 second, coming back after 1.5 offers again,
    // and another barrier offers at once.
    const bool isAnother = std::exchange(_barrier, barrier) != barrier;
    if (isAnother || Time::Now() - before > _rearmSeconds) Offer(barrier).Detach();
  }
  void Describe(Fields& f) override { f("rearmSeconds", _rearmSeconds); }

 private:
  Task<> Offer(Ref<ContentPackBarrier> barrier) {
    co_await barrier->AskAsync();
    if (barrier == _barrier) _touchedAt = Time::Now();  // otherwise the next push could open the window again at once
  }
  float _rearmSeconds = 1;
  Ref<ContentPackBarrier> _barrier;
  double _touchedAt = 0;
};
REGISTER_TYPE(ContentPackBarrierBump);
