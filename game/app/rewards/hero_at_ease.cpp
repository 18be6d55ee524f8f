#include "game/app/rewards/hero_at_ease.hpp"

#include "game/combat/character/wall_between.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/slot_deletion.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

static bool IsSpokenTo() {
  const Ref<DialogueOverlay> box = Facade::DialogueOverlay;
  return box && box->IsShown() && box->LastLine() && box->LastLine()->IsActive();
}

static bool IsLoading() {
  const Ref<ILoadingScreen> screen = Facade::LoadingScreen;
  return screen && (screen->IsInProcess() || !screen->IsFullHided());
}

// Enemies that fight somebody else beside him, such as a guard, may turn to him next. Those that a wall or a shut gate
// keeps from that person don't count.
static bool IsFightNear(const Player& hero) {
  constexpr float FarEnough = 20;  // metres
  const auto isFighting = [&](AI& enemy) {
    return EnemyClass::IsFightingSomeoneElse(hero, &enemy) &&
           !IsWallBetween(enemy.Tf(), enemy.TargetFinder()->Target()->Tf());
  };
  return EnemyClass::IsHunted(hero, FarEnough) ||
         EnemyClass::NearestEnemy(hero.Tf().Position(), FarEnough, nullptr, isFighting);
}

static bool IsAtEase() {
  const Ref<Player> hero = Facade::Player;
  if (!hero || hero->IsMenuPlayer() || !hero->Health()->IsAlive() || !hero->Mover().LastGrounded()) return false;
  return !WindowManager::ActiveWindows.Any() && !IsSpokenTo() && !IsLoading() && !IsFightNear(*hero);
}

Task<> UntilHeroAtEase(double delay) {
  const Ref<CharacterStorage> hero = &Facade::Storage->CurrentCharacterStorage();
  // A new hero in the same slot reuses this storage, so comparing it isn't enough.
  const auto isPlayed = [hero] {
    return hero == &Facade::Storage->CurrentCharacterStorage() && !IsBeingDeleted(*hero);
  };
  if (delay > 0) co_await Wait::Seconds(delay, Facade::RewardsReceiver);
  if (!IsAtEase()) co_await Wait::Until(Facade::RewardsReceiver, [&] { return !isPlayed() || IsAtEase(); });
  if (!isPlayed()) throw Cancelled{};
}
