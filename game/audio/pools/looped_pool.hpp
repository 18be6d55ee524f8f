// Sources for sounds that last until their holders end them: as many as are asked for.
#pragma once
#include <vector>

#include "game/audio/sound_manager.hpp"

class SoundManager::LoopedPool : public Entity {
 public:
  LoopedPool(SoundManager& manager, Ref<CustomAudioSource3D> prefab)
      : Entity(&manager), _prefab(prefab), _parent(manager.Tf()) {}

  CustomAudioSource3D& Get();  // it comes back when it is disposed

 private:
  void Release(CustomAudioSource3D& source);

  const Ref<CustomAudioSource3D> _prefab;
  Transform& _parent;
  std::vector<Ref<CustomAudioSource3D>> _free;
};
