#include <gmock/gmock.h>

#include "game/arena/arena.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/weapon_tags.hpp"
#include "game/enemies/bosses/boss_rewards.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/platform/game_stats_provider.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/statistics/dungeon_statistics.hpp"
#include "game/ui/windows/items/crafting/window_crafting.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/enemies/enemy_test.hpp"
#include "tests/support/scripted_clients.hpp"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {
struct PlayerSignedIn : SignInClient {
  bool IsSignedIn() const override { return true; }
};
struct Statistics : RecordedEventStatistics {
  bool Fails = false;
  void Record(std::string_view event, const NamedValues& values) override {
    if (Fails) throw std::runtime_error("the store is closed");
    RecordedEventStatistics::Record(event, values);
  }
};

template <class Base> class StatisticsTestOf : public Base {
 protected:
  void PrepareHost(PlatformHost& host) override {
    host.SignIn = std::make_unique<PlayerSignedIn>();
    auto statistics = std::make_unique<Statistics>();
    Store = statistics.get();
    host.EventStatistics = std::move(statistics);
  }
  std::vector<std::string> Told() {  // the events since the last call
    std::vector<std::string> texts;
    for (const auto& [name, values] : std::exchange(Store->Events, {}))
      texts.push_back(GameStatsEvent{name, values}.ToString());
    return texts;
  }
  static void SignInAgain() { Facade::CloudAuth->IsSignedInChanged.Raise(*Facade::CloudAuth); }

  Ref<Statistics> Store;
};
using EnemyStatistics = StatisticsTestOf<EnemyTest>;
using GameStatistics = StatisticsTestOf<GameTest>;
using DungeonsStatistics = StatisticsTestOf<DungeonHeroTest>;

TEST_F(EnemyStatistics, TellWhoWasKilledAndHow) {
  struct Case {
    std::string Enemy;
    Tags Hit;
    std::string Text;
  };
  const Case cases[] = {
      {"Enemy-Zombie", {DamageType::Fire}, "enemy_family=zombie kill_method=fire"},
      {"Enemy-Wraith", {DamageType::Poison}, "enemy_family=wraith kill_method=other"},
      {"Enemy-Boar", {DamageType::Fire, SpearThrowId{1}}, "enemy_family=boar kill_method=spear_throw"},
  };
  for (const auto& [address, tags, text] : cases) {
    Hit(Statue(address, {0, 0, 5}), 100'000, Hero().Object(), tags);
    Step();
    EXPECT_THAT(Told(), Contains(HasSubstr(text + " headshot=False in_dungeon=False hero_level=")));
  }
  Hit(Statue("Enemy-Zombie", {0, 0, 5}), 100'000, Ally({3, 0, 5}).Object());
  Ally({6, 0, 5}).Health()->Kill();
  Step();
  EXPECT_THAT(Told(), ElementsAre(HasSubstr("kill_method=ally")));
}

TEST_F(EnemyStatistics, NoteTheHeadShotThatKills) {
  SceneObject& arrow = Create("arrow");
  arrow.Add<Projectile>();
  const auto killed = [&](SceneObject& by, bool inTheSameFrame) {
    AI& enemy = Statue("Enemy-Zombie", {0, 0, 5});
    Told();
    CharacterBase::S_PlayerHeadShot.Raise(enemy);
    if (!inTheSameFrame) Step();
    Hit(enemy, 100'000, by);
    Step();
    return Told();
  };
  EXPECT_THAT(killed(arrow, true), Contains(HasSubstr("headshot=True")));
  EXPECT_THAT(killed(arrow, false), Contains(HasSubstr("headshot=False")));
  EXPECT_THAT(killed(Hero().Object(), true), Contains(HasSubstr("headshot=False")));
}

TEST_F(GameStatistics, UploadOnceForAMinuteOfEvents) {
  const auto schema = Load<CraftingSchemaData>("Item-SchemaXiphos");
  Store->Uploads = 0;
  Window_Crafting::ItemCrafted.Raise(*schema);
  Step(10);
  Window_Crafting::ItemCrafted.Raise(*schema);
  Step(49);
  EXPECT_EQ(Store->Uploads, 0);
  Step(2);
  EXPECT_EQ(Store->Uploads, 1);

  Window_Crafting::ItemCrafted.Raise(*schema);
  Step(30);
  SceneObject& closed = Create("arena");
  closed.SetActive(false);
  Arena::RunEnded.Raise(closed.Add<Arena>());
  EXPECT_EQ(Store->Uploads, 2);
  Step(61);
  EXPECT_EQ(Store->Uploads, 2);
  EXPECT_THAT(Told(), Contains("arena_run_ended score=0 waves=0"));
}

TEST_F(GameStatistics, CatchUpWithWhatTheStoreHasMissed) {
  StartServices();
  Told();
  HeroSave().Progress.ObjectStates["b35e1d6e-601e-47e2-8fa8-44be70f4d93c-killed"].State = true;
  auto& quest = HeroSave().Progress.Quests.FixTheRoof;
  Store->MayRecord = false;
  Facade::QuestsManager->UpdateQuest(quest, Quest::States::Completed);
  EXPECT_THAT(Told(), ElementsAre());

  Store->MayRecord = true;
  Store->Fails = true;
  SignInAgain();
  EXPECT_FALSE(TakeErrors().empty());
  Store->Fails = false;
  SignInAgain();
  EXPECT_THAT(Told(), ElementsAre("progressUpdate currentProgress=1", "boss_defeated boss_id=hydra_black hero_level=1",
                                  "quest_completed quest_kind=world"));
  SignInAgain();
  EXPECT_THAT(Told(), ElementsAre("progressUpdate currentProgress=1"));
}

TEST_F(DungeonsStatistics, CountTheDeathsOfEachRun) {
  const auto clear = [&] {
    Told();
    DungeonHooks::RaiseStageCleared(Stage);
    return Told();
  };
  StartRun();
  Step(12.4);
  EXPECT_THAT(clear(), Contains("dungeon_stage_cleared dungeon=test floor=1 stage=1 endless=False stars_won=1 "
                                "flawless=False seconds=12 revives=0"));
  Hero().Health()->Kill();
  EXPECT_THAT(clear(), Contains(HasSubstr("revives=1")));
  EndRun();
  StartRun();
  EXPECT_THAT(clear(), Contains(HasSubstr("revives=0")));
  EXPECT_EQ(DungeonStatistics::DungeonId(Assets::Create<DungeonSettings>("Dungeon-HewnCave")), "hewn_cave");
  EXPECT_EQ(DungeonStatistics::DungeonId(nullptr), "other");
}
}  // namespace
