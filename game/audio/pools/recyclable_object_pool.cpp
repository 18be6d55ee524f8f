/*
 * Lends sources from a stock of set size. GetPooled moves one from _free to _active, or takes over
 * a busy one. Update counts down the lifetimes, disposes the sounds whose time is up, and puts
 * their sources back in _free.
 */
#include "game/audio/pools/recyclable_object_pool.hpp"

#include "engine/sound/sound_source.hpp"

using Pool = SoundManager::RecyclableObjectPool;

Pool::RecyclableObjectPool(Ref<CustomAudioSource3D> prefab, Transform& parent, size_t capacity)
    : _prefab(prefab), _parent(parent), _capacity(capacity) {
  _active.reserve(capacity);
  FillUp();
}

Ref<CustomAudioSource3D> Pool::Create() const { return &Clone(*_prefab, Place::Under(_parent)); }

void Pool::FillUp() {
  while (_free.size() + _active.size() < _capacity) _free.push_back(Create());
}

// Fills the gap with the last element instead of shifting the rest, so the order of _active
// changes.
void Pool::RemoveActive(size_t index) {
  _active[index] = _active.back();
  _active.pop_back();
}

Ref<CustomAudioSource3D> Pool::GetPooled(int priority) {
  const Ref<CustomAudioSource3D> source = _free.empty() ? Steal(priority) : TakeFree();
  if (!source) return nullptr;
  _active.push_back(source);
  source->IsDisposed = source->ReleaseDelayed = source->IsLifetimeUnscaled = false;
  // Until the caller sets a lifetime, the sound counts as the one that ends last.
  source->RemainingLifetime = std::numeric_limits<float>::max();
  source->Source().PlayOnWake = false;
  return source;
}

Ref<CustomAudioSource3D> Pool::TakeFree() {
  std::erase(_free, nullptr);
  if (_free.empty()) return Create();
  const Ref<CustomAudioSource3D> first = _free.front();
  _free.erase(_free.begin());
  return first;
}

Ref<CustomAudioSource3D> Pool::Steal(int priority) {
  size_t best = 0;  // the default, if all sounds are more important
  float bestLifetime = Infinity;
  for (size_t i = 0; i < _active.size(); ++i) {
    const auto source = _active[i];
    if (!source || source->IsDisposed) continue;
    const int own = source->Source().Priority;
    // From here on, priority is that of the best candidate so far. Example: the new sound has 128,
    // the busy ones 100, 128 (2 s left), 200 (3 s) and 200 (1 s). The first is skipped, each of
    // the others replaces the one before, and the last is taken.
    if (own < priority || (own == priority && source->RemainingLifetime > bestLifetime)) continue;
    best = i;
    priority = own;
    bestLifetime = source->RemainingLifetime;
  }
  const auto stolen = _active.at(best);
  // The default entry hasn't passed the loop's test. If it is destroyed or disposed, the caller
  // gets no source.
  if (!stolen || stolen->IsDisposed) return nullptr;
  // GetPooled adds it again; without this it would be listed twice.
  RemoveActive(best);
  return stolen;
}

void Pool::Update(float deltaTime, float unscaledDeltaTime) {
  // Ended sources are removed only after this loop: a handler of Disposed may play another sound, which changes the
  // list.
  for (size_t i = 0, count = _active.size(); i < count; ++i) {
    const auto source = _active[i];
    if (!source || !source->ReleaseDelayed || source->IsDisposed) continue;
    source->RemainingLifetime -= source->IsLifetimeUnscaled ? unscaledDeltaTime : deltaTime;
    if (source->RemainingLifetime <= 0) source->Dispose();
  }
  for (size_t i = 0; i < _active.size();) {
    const auto source = _active[i];
    // A source leaves the list here only if it was destroyed, or if it is both ReleaseDelayed and
    // disposed.
    if (source && !(source->ReleaseDelayed && source->IsDisposed)) {
      ++i;
      continue;
    }
    // The index stays, because another element now stands at this place.
    RemoveActive(i);
    if (!source) continue;
    if (source->Tf().Parent() != &_parent) source->Tf().SetParent(&_parent);
    _free.push_back(source);
  }
  FillUp();
}
