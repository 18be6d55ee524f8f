#include "engine/sound/sound_listener.hpp"

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(SoundListener);

static std::vector<SoundListener*> listeners;

void SoundListener::OnEnabled() { listeners.push_back(this); }
void SoundListener::OnDisabled() { std::erase(listeners, this); }

Ref<Transform> SoundListener::Current() {
  if (!listeners.empty()) return &listeners.back()->Tf();
  auto camera = Camera::Main();
  return camera ? &camera->Tf() : nullptr;
}
