#include "game/app/rewards/hero_at_ease.hpp"

#include "game/combat/health/health.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/slot_deletion.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

static bool IsAfterHero(const AI& enemy) {
  constexpr float Metres = 20;
  if (!enemy.Health()->IsAlive() || !enemy.TargetFinder()) return false;
  return enemy.TargetFinder()->Hunts(&Facade::Player->Object()) &&
         Distance(enemy.Tf().Position(), Facade::Player->Tf().Position()) < Metres;
}

static bool IsSpokenTo() {
  const Ref<DialogueOverlay> box = Facade::DialogueOverlay;
  return box && box->IsShown() && box->LastLine() && box->LastLine()->IsActive();
}

static bool IsLoading() {
  const Ref<ILoadingScreen> screen = Facade::LoadingScreen;
  return screen && (screen->IsInProcess() || !screen->IsFullHided());
}

static bool IsAtEase() {
  const Ref<Player> hero = Facade::Player;
  if (!hero || hero->IsMenuPlayer() || !hero->Health()->IsAlive() || !hero->Mover().LastGrounded()) return false;
  if (WindowManager::ActiveWindows.Any() || IsSpokenTo() || IsLoading()) return false;
  return std::ranges::none_of(AI::Instances(), [](Ref<AI> enemy) { return enemy && IsAfterHero(*enemy); });
}

Task<> UntilHeroAtEase(double delay) {
  const Ref<CharacterStorage> hero = &Facade::Storage->CurrentCharacterStorage();
  // The next hero of a slot has the same storage.
  const auto isPlayed = [hero] {
    return hero == &Facade::Storage->CurrentCharacterStorage() && !IsBeingDeleted(*hero);
  };
  if (delay > 0) co_await Wait::Seconds(delay, Facade::RewardsReceiver);
  if (!IsAtEase()) co_await Wait::Until(Facade::RewardsReceiver, [&] { return !isPlayed() || IsAtEase(); });
  if (!isPlayed()) throw Cancelled{};
}
