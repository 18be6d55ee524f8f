// What a real run reports: the numbers of its plan, its objectives, and where the hero died.
#include <gmock/gmock.h>

#include "game/combat/health/health.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/world/triggers/kill_trigger.hpp"
#include "tests/game/support/whole_game_test.hpp"
#include "tests/support/scripted_clients.hpp"

using testing::ContainsRegex;

namespace {
// Boots the whole game with a crash recorder in the host, then reads back the events it sent and
// the keys it left for crash reports.
struct ReportedRunTest : WholeGameTest {
  void PrepareHost(PlatformHost& host) override {
    auto crashes = std::make_unique<RecordedCrashes>();
    // The pointer is taken before the move, which empties the local one. The host owns the
    // recorder from then on.
    Crashes = crashes.get();
    host.Crashes = std::move(crashes);
  }
  Ref<RecordedCrashes> Crashes;

  // Gives the value from the first event in the list that has both names, so an earlier event
  // hides a later one of the same name. If there is none, the test fails but goes on with an empty
  // value.
  PlainValue Sent(std::string_view event, std::string_view name) {
    for (const Recorded& sent : SentEvents())
      if (sent.Name == event)
        for (const NamedValue& value : sent.Values)
          if (value.Name == name) return value.Value;
    ADD_FAILURE() << event << " hasn't told of " << name;
    return {};
  }
};

TEST_F(ReportedRunTest, TheStageIsDescribedAndTheDeathHasAPlace) {
  BootToWorld();
  // Entering isn't awaited here; the steps below carry it on until the run is active.
  Facade::DungeonMode->Enter(Load<DungeonLevelStageSettings>("Crypt-1-1")).Detach();
  ASSERT_TRUE(StepUntil([] { return DungeonHooks::IsRunActive(); }, 60));
  Step(2);
  EXPECT_GE(std::get<int64_t>(Sent("Dungeon_Enter", "blocksTotal")), 13);
  EXPECT_GT(std::get<int64_t>(Sent("Dungeon_Enter", "par")), 0);
  // Needs at least three parts with text in them: "a,b,c" passes, "a,b" doesn't.
  EXPECT_THAT(std::get<std::string>(Sent("Dungeon_Enter", "objectives")), ContainsRegex("^.+,.+,.+$"));
  EXPECT_EQ(Crashes->Keys["dungeon_phase"], "run");
  EXPECT_EQ(Crashes->Keys["dungeon_floor"], "1");
  EXPECT_EQ(Crashes->Keys["dungeon_block"], "0 Crypt-Start");

  auto& pit = Scenes::Active().Create("pit").Add<KillTrigger>();
  // The hero is five units under the floor when he dies, yet the report must still name the block
  // he fell from.
  Facade::Player->Mover().Warp(Facade::Player->Tf().Position() + Vec3::Up * -5);
  Facade::Player->Health()->Kill({&pit});
  EXPECT_EQ(Sent("Dungeon_Death", "cause"), PlainValue("fall"));
  EXPECT_EQ(Sent("Dungeon_Death", "killer"), PlainValue("KillPit"));
  EXPECT_EQ(Sent("Dungeon_Death", "block"), PlainValue(int64_t(0)));
  EXPECT_EQ(Sent("Dungeon_Death", "blockName"), PlainValue("Crypt-Start"));

  Facade::DungeonMode->Abandon();
  EXPECT_EQ(Crashes->Keys["dungeon_phase"], "none");
  EXPECT_EQ(Crashes->Keys["dungeon_block"], "");
}
}  // namespace
