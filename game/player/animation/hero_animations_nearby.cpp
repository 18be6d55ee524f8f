/*
 * Searches around the hero at intervals for things that name an animation label, and loads each
 * label it hasn't asked for yet. WatchAsync repeats Check until IsDone, which needs all of _labels
 * in _asked and no load unsettled. A label that didn't load is taken out of _asked after a delay,
 * so that a later check can try again.
 */
#include "game/player/animation/hero_animations_nearby.hpp"

#include "engine/physics/physics.hpp"
#include "game/player/interaction/needs_hero_animations_nearby.hpp"

HeroAnimationsNearby::HeroAnimationsNearby(Ptr<LazyAnimatorOverrideController> lazy, std::span<const Name> labels,
                                           Callback<bool()> busy)
    : _lazy(std::move(lazy)), _labels(labels.begin(), labels.end()), _busy(std::move(busy)) {}

bool HeroAnimationsNearby::AllAsked() const {
  return std::ranges::all_of(_labels, [&](Name label) { return _asked.contains(label); });
}

Task<> HeroAnimationsNearby::WatchAsync(Ref<Transform> hero, Task<> startLoadsDone) {
  co_await OrCancelled(std::move(startLoadsDone), hero);
  while (Alive() && hero && !IsDone()) {
    Check(hero->Position());
    if (IsDone()) break;
    co_await Wait::Seconds(CheckInterval, hero);
  }
}

void HeroAnimationsNearby::Check(Vec3 position) {
  const int count = Physics::Overlap(Shape::Sphere(Radius), position, _overlaps, Layers::All, Triggers::Include);
  for (const auto collider : std::span(_overlaps).first(size_t(count))) {
    const auto thing = collider ? collider->FindAbove<INeedsHeroAnimationsNearby>() : nullptr;
    const Name label = thing ? Name(thing->HeroAnimationLabel()) : Name();
    if (!label || _asked.contains(label)) continue;
    // The label isn't in _asked yet, so a later check can still take it up.
    if (_busy()) break;
    _asked.insert(label);
    LoadAsync(label).Detach();
  }
  _overlaps.clear();
}

Task<> HeroAnimationsNearby::LoadAsync(Name label) {
  ++_unsettled;
  const Finally settled{[&] { --_unsettled; }};
  co_await _lazy->LoadLabelAsync(label);
  if (!Alive() || _lazy->IsLabelLoaded(label)) co_return;
  // During this wait the label stays in _asked, which keeps Check from requesting it, and
  // _unsettled stays above 0, which keeps WatchAsync running for the retry.
  co_await Wait::Seconds(RetryAfter, this);
  _asked.erase(label);
}
