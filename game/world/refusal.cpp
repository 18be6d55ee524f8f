/*
 * Both functions show the warning and start the sound without waiting for it to end. Refuse plays
 * it at a place in the world if it gets one, and otherwise in 2D.
 */
#include "game/world/refusal.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"

void Refuse(const LocString& reason, std::optional<Vec3> soundAt) {
  const std::string rattle = "sfx-locked";
  Facade::Popup->ShowWarning(reason);
  (soundAt ? SoundManager::PlaySfx(rattle, *soundAt) : SoundManager::PlaySfx2D(rattle)).Detach();
}

void RefuseWithoutItem(const LocString& reason) {
  Facade::Popup->ShowWarning(reason);
  SoundManager::PlaySfx2D(std::string("sfx-locked-ui")).Detach();
}
