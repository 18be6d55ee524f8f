// A fixed number of sources for short sounds: when all are busy, one of them is taken over.
#pragma once
#include <vector>

#include "game/audio/sound_manager.hpp"

class SoundManager::RecyclableObjectPool {
 public:
  RecyclableObjectPool(Ref<CustomAudioSource3D> prefab, Transform& parent, size_t capacity);

  // Returns a free source. If there is none, takes over that of the least important sound; of equal ones, that which
  // ends first. If all sounds are more important than the new one, takes over any of them.
  Ref<CustomAudioSource3D> GetPooled(int priority);

  // Takes back the sources whose sounds have ended, and replaces those that were destroyed.
  void Update(float deltaTime, float unscaledDeltaTime);

 private:
  Ref<CustomAudioSource3D> TakeFree();
  Ref<CustomAudioSource3D> Steal(int priority);
  Ref<CustomAudioSource3D> Create() const;
  void RemoveActive(size_t index);
  void FillUp();

  const Ref<CustomAudioSource3D> _prefab;
  Transform& _parent;
  const size_t _capacity;
  std::vector<Ref<CustomAudioSource3D>> _free, _active;  // the free one that has waited longest comes first
};
