/*
 * Plays the animations and sounds of a chest. The tasks end at events inside the animations rather
 * than at their ends, so a caller that awaits them goes on at the matching moment.
 */
#include "game/ui/windows/shop/chest/ui_chest.hpp"

#include "engine/data/types.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(UIChest);

void UIChest::Describe(Fields& f) {
  f("events", _events, Fill::Child);
  f("animator", _animator, Fill::Child);
  f("appearSfx", _appearSfx);
  f("openSfx", _openSfx);
  f("shakeSfx", _shakeSfx);
}

void UIChest::OnCreated() {
  _events->EventFired.Add(this, [this](const AnimationEvent& event) {
    // Played on the animation's own event, which keeps the sound in step with the movement.
    if (event.Text == "shake") SoundManager::PlaySfx2D(_shakeSfx);
  });
}

void UIChest::OnFirstFrame() { SoundManager::PlaySfx2D(_appearSfx); }

Task<> UIChest::Open() {
  SoundManager::PlaySfx2D(_openSfx);
  co_await _animator->Play("chest-open-no-lock")->WaitForEvent("Opened");
}

Task<> UIChest::Receive() {
  SoundManager::PlaySfx2D(_shakeSfx);
  _animator->Animator().SetTrigger("receive");
  co_await _events->WaitForEvent("hit");
}
