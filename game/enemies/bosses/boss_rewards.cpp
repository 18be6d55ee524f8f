#include "game/enemies/bosses/boss_rewards.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/services/facade.hpp"
#include "game/services/online/store_prompts.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(BossRewards);
START_UP(ResetStatics, [] { BossRewards::Defeated.Clear(); });

namespace {
std::vector<Reward> RewardsOfEveryBoss() {
  constexpr int LeastCrystals = 10, MostCrystals = 19;
  const int crystals = PersistedRng::Take(PersistedRng::DomainBossRewards).Int(LeastCrystals, MostCrystals + 1);
  return {CurrencyAmount{CurrencyType::ShardOfFate, 1}, CurrencyAmount{CurrencyType::EssenceOfTheZazar, 1},
          CurrencyAmount{CurrencyType::Crystal, crystals}};
}

// What the store says must not cost the hero his reward.
Task<> AskForReview(Ref<IRateGameProvider> store) {
  if (store) co_await store->RequestRateGameFlow();
}

bool IsAfterHero(const AI& enemy) {
  constexpr float Metres = 20;
  if (!enemy.Health()->IsAlive() || !enemy.TargetFinder()) return false;
  return enemy.TargetFinder()->Hunts(&Facade::Player->Object()) &&
         Distance(enemy.Tf().Position(), Facade::Player->Tf().Position()) < Metres;
}

// A window now takes him out of nothing: no fight, no leap, no other window.
bool IsHeroAtEase() {
  const Ref<Player> hero = Facade::Player;
  if (!hero || hero->IsMenuPlayer() || !hero->Health()->IsAlive() || !hero->Mover().LastGrounded()) return false;
  if (WindowManager::ActiveWindows.Any()) return false;
  return std::ranges::none_of(AI::Instances(), [](Ref<AI> enemy) { return enemy && IsAfterHero(*enemy); });
}

// He has his reward at once, so the save that knows of the boss's death knows of it too. Only the window waits, and not
// with the boss, who may be gone by then.
Task<> Grant(std::vector<Reward> rewards, std::string boss) {
  constexpr float Seconds = 3;
  const Task<> review = AskForReview(Facade::RateGameProvider);
  const Ref<CharacterStorage> winner = &Facade::Storage->CurrentCharacterStorage();

  for (Reward& reward : RewardsOfEveryBoss()) rewards.push_back(std::move(reward));
  const auto received = SourcedRewardsReceiver(*Facade::RewardsReceiver, ItemSource::Boss, boss).Receive(rewards);

  co_await Wait::Seconds(Seconds, Facade::RewardsReceiver);
  co_await Wait::Until(Facade::RewardsReceiver, &IsHeroAtEase);
  if (winner != &Facade::Storage->CurrentCharacterStorage()) co_return;  // another hero is played now
  co_await Facade::RewardsReceiver->ShowReceived(received);
  co_await review;
  if (Facade::RateGameProvider) co_await Facade::RateGameProvider->StartRateGameFlowWhenReady();
}
}  // namespace

void BossRewards::OnCreated() {
  if (_health && _health->IsAlive())
    _health->Death.Add(this, [this](const DamageTakenEventArgs&) { ReceiveRewards(); });
  if (_bossInterface) _bossInterface->Death.Add(this, &BossRewards::ReceiveRewards);
}

void BossRewards::ReceiveRewards() {
  if (std::exchange(_rewardsReceived, true)) return;
  Defeated.RaiseGuarded(*this);
  Grant(_additionalRewards, Object().Name).Detach();
}

void BossRewards::Describe(Fields& f) {
  f("health", _health);
  f("bossInterface", _bossInterface);
  f("additionalRewards", _additionalRewards);
}
