#include "game/app/rewards/hero_at_ease.hpp"

#include "game/combat/health/health.hpp"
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

static bool IsAtEase() {
  constexpr float FarEnough = 20;  // metres to an enemy that hunts him
  const Ref<Player> hero = Facade::Player;
  if (!hero || hero->IsMenuPlayer() || !hero->Health()->IsAlive() || !hero->Mover().LastGrounded()) return false;
  return !WindowManager::ActiveWindows.Any() && !IsSpokenTo() && !IsLoading() &&
         !EnemyClass::IsHunted(*hero, FarEnough);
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
