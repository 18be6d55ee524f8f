/*
 * Hands out a free source or a new clone, and gets it back through its Disposed event, to which
 * Get subscribes and from which Release unsubscribes.
 */
#include "game/audio/pools/looped_pool.hpp"

#include "engine/sound/sound_source.hpp"

CustomAudioSource3D& SoundManager::LoopedPool::Get() {
  std::erase(_free, nullptr);
  if (_free.empty()) _free.push_back(&Clone(*_prefab, Place::Under(_parent)));
  CustomAudioSource3D& source = *_free.back();
  _free.pop_back();
  source.SetEnabled(true);
  source.Source().PlayOnWake = false;
  source.IsDisposed = false;
  source.Disposed.Add(this, &LoopedPool::Release);
  return source;
}

void SoundManager::LoopedPool::Release(CustomAudioSource3D& source) {
  source.Disposed.Remove(this);
  // The holder may have put it under another object.
  source.Tf().SetParent(&_parent);
  _free.push_back(&source);
}
