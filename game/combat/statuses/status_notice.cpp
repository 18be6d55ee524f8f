/*
 * Announces a status or a reaction through the damage popups, the sound manager and the
 * achievements. The methods don't depend on each other and change nothing in the notice, so a
 * caller picks those it needs, in the order it needs.
 */
#include "game/combat/statuses/status_notice.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/health/health.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/interaction/interactable_indicator.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

Vec3 StatusNotice::AnchorOf(const SceneObject& body) {
  // From the most exact place to the least: the centre of the marked bounds, the hero's own point,
  // the object's position.
  if (const auto box = body.FindBelow<InteractableIndicatorBounds>()) return box->Bounds().Center();
  if (const auto hero = body.Find<Player>()) return hero->CoinsAttractPoint().Position();
  return body.Tf().Position();
}

// Shows the word above the damage numbers: most reactions come with a hit, whose number would cover it.
void StatusNotice::Say(const SceneObject& body) const {
  DamagePopup::SpawnWord(body.Find<Health>(), LocString("Master", Word), WordColor);
}

void StatusNotice::PlaySound(Vec3 position) const { SoundManager::PlaySfx(std::string(Sound), position).Detach(); }

void StatusNotice::Unlock(const SceneObject& body) const {
  // Without an achievements provider nothing is unlocked.
  if (Facade::AchievementsProvider && !body.Find<Player>())
    Facade::AchievementsProvider->Unlock(std::string(Achievement)).Detach();
}
