#include "game/enemies/bosses/boss_rewards.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "game/combat/health/health.hpp"
#include "game/items/gifts.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/services/facade.hpp"
#include "game/services/online/store_prompts.hpp"

REGISTER_TYPE(BossRewards);
START_UP(ResetStatics, [] { BossRewards::Defeated.Clear(); });

namespace {
std::vector<Reward> RewardsOfEveryBoss() {
  constexpr int LeastCrystals = 10, MostCrystals = 19;
  const int crystals = PersistedRng::Take(PersistedRng::DomainBossRewards).Int(LeastCrystals, MostCrystals + 1);
  return {CurrencyAmount{CurrencyType::ShardOfFate, 1}, CurrencyAmount{CurrencyType::EssenceOfTheZazar, 1},
          CurrencyAmount{CurrencyType::Crystal, crystals}};
}

// A task of its own, since an error of the store must not cost the hero his reward.
Task<> AskForReview(Ref<IRateGameProvider> store) {
  if (store) co_await store->RequestRateGameFlow();
}

// The hero gets his reward at once, so that the save which holds the boss's death holds the reward too. Only the window
// waits, and the boss doesn't own that wait: his object may be destroyed by then.
Task<> Grant(std::vector<Reward> rewards, std::string boss) {
  constexpr float Seconds = 3;
  const Task<> review = AskForReview(Facade::RateGameProvider);
  for (Reward& reward : RewardsOfEveryBoss()) rewards.push_back(std::move(reward));
  const auto received =
      SourcedRewardsReceiver(*Facade::RewardsReceiver, ItemSource::Boss, boss).Receive(AsGifts(std::move(rewards)));

  co_await Facade::RewardsReceiver->ShowReceived(received, Showing::AtEase, Seconds);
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
  f("bossId", _bossId);
}

void BossRewards::Validate(Checker& check) const {
  check.Expect(!_bossId.empty(), "has no \"bossId\", by which the statistics count him");
  check.Expect(_health || _bossInterface, "waits for nobody's death: it has no \"health\"");
}
