// So many sources for short sounds and no more: when all are busy, one of them is taken over.
#pragma once
#include <vector>

#include "game/audio/sound_manager.hpp"

class SoundManager::RecyclableObjectPool {
 public:
  RecyclableObjectPool(Ref<CustomAudioSource3D> prefab, Transform& parent, size_t capacity);

  // A free one, or else that of the least important sound which is nearest to its end.
  Ref<CustomAudioSource3D> GetPooled(int priority);

  // Takes back what has ended, and replaces what was destroyed.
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
