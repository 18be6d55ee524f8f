// Sources for looped sounds, which last until their holders end them. The pool grows on demand.
#pragma once
#include <vector>

#include "game/audio/sound_manager.hpp"

class SoundManager::LoopedPool : public Entity {
 public:
  LoopedPool(SoundManager& manager, Ref<CustomAudioSource3D> prefab)
      : Entity(&manager), _prefab(prefab), _parent(manager.Tf()) {}

  CustomAudioSource3D& Get();  // it returns to the pool when it is disposed

 private:
  void Release(CustomAudioSource3D& source);

  const Ref<CustomAudioSource3D> _prefab;
  Transform& _parent;
  std::vector<Ref<CustomAudioSource3D>> _free;
};
