/*
 * Checks that a boss's rewards are paid exactly once, even if the store and a listener both throw,
 * and that each hero's save holds its own record of dead bosses. The first test kills, restores
 * and kills the boss again, then compares the wallet, the inventory and the open windows. The
 * second writes kill records into the save and asks the boss data whether it sees them.
 */
#include "game/enemies/bosses/boss_rewards.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/bosses/boss_data.hpp"
#include "game/enemies/bosses/boss_flags.hpp"
#include "game/services/online/store_prompts.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
class BrokenStore : public IRateGameProvider {
  Task<> RequestRateGameFlow() override {
    // Waiting a frame first makes the failure come out of a running task and not out of the call
    // itself.
    co_await Wait::NextFrame(this);
    throw std::runtime_error("the store is closed");
  }
  Task<> StartRateGameFlowWhenReady() override { co_return; }
};

class BossRewardsTest : public EnemyTest {
 protected:
  static int Shards() { return int(HeroSave().Wallet[CurrencyType::ShardOfFate].Amount.Value().ToWhole()); }
};

TEST_F(BossRewardsTest, TheHeroGetsThemOnceWhateverFails) {
  BrokenStore store;
  Facade::RateGameProvider = &store;
  Health& boss = Dummy({0, 0, 10});
  const auto helmet = Load<ItemData>("Item-BronzeHelmet");
  BossRewards& rewards =
      Configure(boss.Object().Add<BossRewards>(),
                R"({"health": "0", "additionalRewards": [{"item": "1", "itemsCount": 20}]})", {&boss, helmet.Get()});
  rewards.OnCreated();
  const Subscription failing =
      BossRewards::Defeated.Subscribe(&boss, [](BossRewards&) { throw std::runtime_error("somebody who listens"); });

  boss.Kill();
  boss.Restore();
  boss.Kill();
  EXPECT_EQ(Shards(), 1);  // a player who quits now keeps the shard
  int whole = 0;
  // The reward of 20 must arrive as 20 separate entries, each with full durability.
  for (auto& item : HeroSave().Inventory.Equipment.Items())
    whole += item.DataGuid == helmet->Guid() && item.Durability == 1;
  EXPECT_EQ(whole, 20);
  boss.Object().Destroy();

  // The window with the rewards doesn't open during the next fight.
  AI& other = Statue("Enemy-Zombie", {0, 0, 5});
  other.TargetFinder()->SetTarget(&Hero().Object());
  Step(4);
  EXPECT_FALSE(WindowManager::ActiveWindows.Any());
  other.Health()->Kill();
  Step(1);
  EXPECT_TRUE(WindowManager::ActiveWindows.Any());
  EXPECT_EQ(Shards(), 1);
  WindowManager::HandleBack();
  Step(1);
  // One error comes from the listener and one from the store. If the second kill raised Defeated
  // again, there would be more.
  EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(BossRewardsTest, EachHeroHasHisOwnDeadBosses) {
  const BossesCollectionData& bosses = *Facade::Bosses;
  EXPECT_FALSE(bosses.Golem->IsKilled());
  BossFlags(bosses.Golem->Guid()).Killed() = true;
  EXPECT_TRUE(bosses.Golem->IsKilled());

  // Whether the minotaur is dead is saved by his spawner.
  ObjectStates<>& states = HeroSave().Progress.ObjectStates;
  // The key with the suffix is set first and must not count. Only the state under his bare Guid
  // marks him as dead.
  states[std::string_view(bosses.Minotaur->Guid().ToString() + "-killed")].State = true;
  EXPECT_FALSE(bosses.Minotaur->IsKilled());
  states[bosses.Minotaur->Guid()].State = true;
  EXPECT_TRUE(bosses.Minotaur->IsKilled());
}
}  // namespace
