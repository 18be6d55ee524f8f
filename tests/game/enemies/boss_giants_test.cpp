/*
 * Checks rules that belong to single bosses: the golem's legs, the general's shield of light, his
 * healing and his entrance, and the hydra's severed head. Each test spawns one boss, lets it run
 * for a moment, and then strikes it or watches it. Damage is dealt straight to the health
 * components, so what changes the amount is the boss itself and not a weapon.
 */
#include <set>

#include "engine/physics/rigid_body.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/enemies/bosses/general/skeleton_boss_spawn_point.hpp"
#include "game/enemies/bosses/hydra/hydra_head.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
class BossGiants : public EnemyTest {};

TEST_F(BossGiants, OnlyABrokenLegHurtsTheGolemAndNothingWhileItIsRubble) {
  AI& golem = Enemy("Enemy-RockMonster", {0, 0, 9});
  Health& body = *golem.Health();
  const std::vector<Ref<Health>> legs = golem.Animator()->Animator().FindAllBelow<Health>();
  ASSERT_EQ(legs.size(), 2u);
  const int whole = body.Value(), leg = legs[0]->Value();

  Step(0.1);
  legs[0]->TakeDamage(leg / 2);
  EXPECT_EQ(legs[0]->Value(), leg) << "it sleeps";
  ASSERT_TRUE(StepUntil([&] { return Shows(golem) == "Walk"; }, 10));

  body.TakeDamage(100);
  EXPECT_EQ(body.Value(), whole);
  // With legs of 100, the first takes 50 and holds, while the second takes 300 and breaks. The
  // body loses 100, and both legs are back at 100.
  legs[0]->TakeDamage(leg / 2);
  legs[1]->TakeDamage(leg * 3);
  EXPECT_EQ(body.Value(), whole - leg) << "by the leg's size, however hard it was struck";
  EXPECT_EQ(legs[0]->Value(), leg) << "all mend with it";
  EXPECT_EQ(legs[1]->Value(), leg);
}

TEST_F(BossGiants, TheLightOfHisSkillsLeavesATenthOfEachBlowOnTheGeneral) {
  AI& general = Enemy("Enemy-SkeletonGeneral", {0, 0, 40});
  general.Animator()->Animator().Play("Skill2");
  Step(0.1);
  // A tenth of 15 is 1.5 and of 25 is 2.5; both halves round to the even 2. A tenth of 4 is 0.4
  // and leaves nothing.
  for (auto [blow, left] : {std::pair{15, 2}, {25, 2}, {4, 0}}) {
    const int before = general.Health()->Value();
    general.Health()->TakeDamage(blow);
    EXPECT_EQ(before - general.Health()->Value(), left) << blow;
  }
}

TEST_F(BossGiants, LifeThatFliesToTheGeneralHealsHimOnlyWhileHeLives) {
  Health& general = *Enemy("Enemy-SkeletonGeneral", {0, 0, 40}).Health();
  auto& grave = *Spawn("GeneralsGrave", {3, 0, 40}).Find<SkeletonBossSpawnPoint>();
  Step(0.1);
  general.TakeDamage(general.MaxValue() / 2);
  const int hurt = general.Value();
  grave.Heal(general);
  ASSERT_TRUE(StepUntil([&] { return general.Value() > hurt; }, 10));
  general.Kill();
  // Leaves time for life that is still on its way to arrive, which must not raise the dead.
  Step(6);
  EXPECT_FALSE(general.IsAlive());
}

TEST_F(BossGiants, AHeadThatTheHydraLosesInTheGroundComesToLieOnIt) {
  const HydraHead& head = *Enemy("Enemy-Hydra", {0, 0, 40}).FindBelow<HydraHead>();
  Step(0.1);
  const Vec3 neck = head.Animator().Tf().Position();
  const float ground = neck.Y + 0.9f;
  // The top of the box is at the ground's height, 0.9 m above the neck, so the head comes off
  // inside or below it and has to get out.
  Box({neck.X, ground - 0.1f, neck.Z}, {12, 0.2f, 12});  // thin, since the land has no volume either
  head.Health().Kill();
  const auto bodies = Scenes::FindAll<RigidBody>();
  const auto severed =
      std::ranges::find_if(bodies, [](auto& body) { return body->Object().Name == "chopped" && !body->IsKinematic(); });
  ASSERT_NE(severed, bodies.end());
  Step(4);
  EXPECT_NEAR((*severed)->Tf().Position().Y, ground + 0.4f, 0.3f);
}

TEST_F(BossGiants, TheGeneralBellowsOnceAsHeRises) {
  if (!SoundManager::Instance) Spawn("SoundManager");
  const Task<> entrance = Enemy("Enemy-SkeletonGeneral", {0, 0, 10}).Find<EnemyController>()->Appear();
  int bellows = 0;
  std::set<const SoundSource*> playing;
  for (double left = 8; left > 0; left -= Frame) {
    Step(Frame);
    std::set<const SoundSource*> now;
    for (const auto source : Scenes::FindAll<SoundSource>())
      if (source->IsPlaying() && source->Clip->AssetName() == "clip-bellow") now.insert(source.Get());
    // A sound counts only in the frame where its source wasn't playing before, so one that goes on
    // for seconds counts once. The pointers are only compared, never followed, since a source may
    // be gone by then.
    for (const auto* source : now) bellows += !playing.contains(source);
    playing = std::move(now);
  }
  EXPECT_TRUE(entrance.Done());
  EXPECT_EQ(bellows, 1);
}
}  // namespace
