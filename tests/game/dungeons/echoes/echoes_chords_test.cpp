// The songs and masks of the quarry: their rules, their gongs, and the hall in which the fallen rise again.
#include "game/dungeons/echoes/chords/echoes_chorus_hall.hpp"
#include "game/dungeons/echoes/chords/echoes_chorus_mask.hpp"
#include "game/dungeons/echoes/chords/echoes_gong.hpp"
#include "game/dungeons/echoes/echoes_stake.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_chord.hpp"
#include "game/dungeons/logic/rooms/echoes/floor_circle.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
const Guid RoomOfSongs = Guid::FromText("room");

TEST(EchoesChords, AreLongerAndAnsweredBackwardsOnDeepFloors) {
  const struct {
    int Floor, Notes;
    bool Reversed;
    int WaveAfterMistake;
  } cases[] = {{1, 3, false, -1}, {6, 3, false, -1}, {7, 4, true, 0}, {8, 5, true, 0}, {9, 5, true, 0}};
  for (const auto& [floor, notes, reversed, wave] : cases) {
    EchoesChord chord = EchoesChord::RollHall(RoomOfSongs, "song", floor);
    auto song = chord.Song();
    EXPECT_EQ(chord.Needed(), notes) << floor;
    if (reversed) std::ranges::reverse(song);
    EXPECT_EQ(chord.Answer(), song);
    std::ranges::sort(song);
    EXPECT_EQ(std::ranges::adjacent_find(song), song.end()) << "a gong sings twice";
    EXPECT_EQ(chord.PortalWave(), -1);
    chord.Strike(chord.Answer().back());
    EXPECT_EQ(chord.PortalWave(), wave) << floor;
  }
  EXPECT_EQ(EchoesChord::RollShrine(RoomOfSongs, "song").Needed(), 3);
}

TEST(EchoesChords, BeginAgainAfterAWrongNote) {
  EchoesChord chord({2, 0, 1}, false, 7, 5);
  const struct {
    int Gong;
    ChordStrike Answer;
    int Done, Mistakes, Wave;
  } strikes[] = {
      {2, ChordStrike::Correct, 1, 0, -1},  {0, ChordStrike::Correct, 2, 0, -1}, {5, ChordStrike::Ignored, 2, 0, -1},
      {-1, ChordStrike::Ignored, 2, 0, -1}, {4, ChordStrike::Wrong, 0, 1, 0},    {1, ChordStrike::Wrong, 0, 2, 1},
      {0, ChordStrike::Wrong, 0, 3, -1},    {2, ChordStrike::Correct, 1, 3, -1}, {0, ChordStrike::Correct, 2, 3, -1},
      {1, ChordStrike::Solved, 3, 3, -1},   {4, ChordStrike::Ignored, 3, 3, -1}};
  for (const auto& [gong, answer, done, mistakes, wave] : strikes) {
    EXPECT_EQ(chord.Strike(gong), answer) << gong;
    EXPECT_EQ(chord.Done(), done);
    EXPECT_EQ(chord.Mistakes(), mistakes);
    EXPECT_EQ(chord.PortalWave(), wave);
  }
}

TEST(EchoesChoruses, EchoWhoeverFallsNearAStandingMask) {
  const Vec3 masks[] = {{0, 0, 0}, {20, 0, 0}};
  EchoesChorus chorus(2, 7);
  chorus.Break(1);
  const struct {
    Vec3 Death;
    bool IsEchoed;
  } deaths[] = {{{5.9f, -3.9f, 0}, true}, {{6.1f, 0, 0}, false}, {{0, 4.1f, 0}, false}, {{20, 0, 0}, false}};
  for (const auto& [death, isEchoed] : deaths) EXPECT_EQ(chorus.Echoes(death, masks), isEchoed) << death.X;
}

TEST(EchoesChoruses, CallWavesForTheFirstTwoMasksButNeverForTheLast) {
  auto waves = [](int masks, int floor) {
    EchoesChorus chorus(masks, floor);
    std::vector<int> called;
    for (int i = 0; i < masks; ++i) {
      EXPECT_TRUE(chorus.Break(i) && !chorus.Break(i));
      called.push_back(chorus.PortalWave());
    }
    EXPECT_TRUE(chorus.IsCleared(0) && !chorus.IsCleared(1) && !chorus.IsSolved());
    return called;
  };
  EXPECT_EQ(waves(4, 7), (std::vector{0, 1, -1, -1}));
  EXPECT_EQ(waves(2, 7), (std::vector{0, -1}));
  EXPECT_EQ(waves(4, 6), (std::vector{-1, -1, -1, -1}));
}

TEST(FloorCircles, EndAtTheWalls) {
  using Runs = std::vector<std::vector<int>>;
  EXPECT_EQ(FloorCircle::Runs({true, true, false, true, true, true, false, true}), (Runs{{3, 4, 5}, {7, 0, 1}}));
  EXPECT_EQ(FloorCircle::Runs({true, false, true, false}), Runs());
  EXPECT_EQ(FloorCircle::Runs({true, true, true}), (Runs{{0, 1, 2, 0}}));
}

struct EchoesSongs : DungeonHeroTest {};

TEST_F(EchoesSongs, AGongHearsTheHeroAloneAndNotTwiceAtOnce) {
  auto& gong = *Spawn("Echoes-Gong", {0, 0, 2}).Find<EchoesGong>();
  const auto hitbox = gong.FindBelow<Health>();
  SceneObject& skeleton = Spawn("Enemy-Skeleton", {9, 0, 0});
  int strikes = 0;
  gong.Struck.Add(&gong, [&](EchoesGong&) { ++strikes; });
  auto hit = [&](SceneObject& by) { hitbox->TakeDamage(50, {&by, &by}); };
  Step();
  hit(Hero().Object());
  EXPECT_EQ(strikes, 0) << "nobody has armed it";

  gong.SetArmed(true);
  hit(skeleton);
  EXPECT_EQ(strikes, 0);
  hit(Hero().Object());
  Step(1);
  gong.Interact(gong, *Hero().FindBelow<PlayerInteractor>());
  EXPECT_EQ(strikes, 1);
  Step(0.3);
  hit(Hero().Object());
  EXPECT_EQ(strikes, 2);
  EXPECT_EQ(hitbox->Value(), hitbox->MaxValue());
}

TEST_F(EchoesSongs, OnlyTheHeroBreaksAMask) {
  Wear("Item-Xiphos");
  auto& mask = *Spawn("Echoes-ChorusMask", {0, 0, 1.4f}).Find<EchoesChorusMask>();
  SceneObject& skeleton = Spawn("Enemy-Skeleton", {15, 0, 0});
  int broken = 0;
  mask.Broken.Add(&mask, [&](EchoesChorusMask&) { ++broken; });
  Step();
  mask.SetHitPoints(5);
  mask.FindBelow<Health>()->TakeDamage(50, {&skeleton, &skeleton});
  EXPECT_TRUE(mask.IsStanding());
  Tap(LightAttack);
  Step(1);
  EXPECT_EQ(broken, 1);

  auto& earlier = *Spawn("Echoes-ChorusMask", {0, 0, 9}).Find<EchoesChorusMask>();
  earlier.Broken.Add(&earlier, [&](EchoesChorusMask&) { ++broken; });
  earlier.Show(false);
  EXPECT_FALSE(earlier.IsStanding());
  EXPECT_EQ(broken, 1) << "it was broken before the room was loaded again";
}

TEST_F(EchoesSongs, AStakeIsCutOnceAtATime) {
  auto& stake = *Spawn("Echoes-Stake", {0, 0, 1.5f}).Find<EchoesStake>();
  int cuts = 0;
  stake.CutBegins.Add(&stake, [&](EchoesStake& cut) {
    ++cuts;
    cut.Wind({}, {&cut, [](float) { return false; }}).Detach();
  });
  auto use = [&] { stake.Interact(stake, *Hero().FindBelow<PlayerInteractor>()); };
  Step();
  use();
  EXPECT_EQ(cuts, 0);
  stake.SetArmed(true);
  use();
  use();
  EXPECT_EQ(cuts, 1);
}

TEST_F(EchoesSongs, TheFallenOfAChorusRiseUntilTheirMaskIsBroken) {
  PlayedStage played;
  played.Enter();
  DungeonBlock& block = PlaceBlock();
  SceneObject& object = Clone(Load<Template>("Echoes-Trial-Chorus")->Root(), Place::At({0, 0, 40}),
                              [&](SceneObject& made) { Initialize(made, block); });
  auto& hall = *object.Find<EchoesChorusHall>();
  const auto masks = object.FindAllBelow<EchoesChorusMask>();
  auto breakMask = [&](size_t mask) { masks[mask]->FindBelow<Health>(true)->Kill(); };
  breakMask(3);  // in the very first frame
  StepUntil([&] { return hall.Living() == 5; }, 10);

  auto fallNear = [&](size_t mask) {
    const auto slots = object.FindAllBelow<AsyncObjectSpawner>();
    const auto near = std::ranges::find_if(slots, [&](const Ref<AsyncObjectSpawner>& slot) {
      const auto body = slot->SpawnedInstance;
      return body && body->Find<Health>()->IsAlive() &&
             Distance(body->Tf().Position(), masks[mask]->Tf().Position()) < 5;
    });
    ASSERT_NE(near, slots.end()) << "nobody is there";
    (*near)->SpawnedInstance->Find<Health>()->Kill();
  };
  fallNear(0);
  fallNear(1);
  EXPECT_EQ(hall.Living(), 5) << "two are about to rise";
  breakMask(1);
  Step(6);
  EXPECT_EQ(hall.Living(), 4);
  fallNear(0);  // an enemy that has already risen once rises again
  Step(6);
  EXPECT_EQ(hall.Living(), 4);

  for (size_t mask : {0, 2}) breakMask(mask);
  Step(1);
  EXPECT_EQ(hall.State(), GatesValidationState::Locking);
  for (size_t mask : {0, 2, 3}) fallNear(mask);
  for (auto health : object.FindAllBelow<Health>())
    if (health->IsAlive()) health->Kill();
  Step(1);
  EXPECT_EQ(hall.State(), GatesValidationState::Unlocked);
}
}  // namespace
