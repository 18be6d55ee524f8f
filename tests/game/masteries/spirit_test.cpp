/*
 * Checks the summons and the shared suffering of the spirit masteries, from the rules for slots to
 * the health and mana that they lock. Slot assigns a skill without learning it, so a test calls
 * Learn first, then Slot and Cast. Summons take a while to rise, so Raised steps the game until
 * the expected number is alive. Much of the checking is about the end: when a summon or its skill
 * goes, what it locked must be given back.
 */
#include "game/combat/health/mana.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/skills/spirit/skeleton_plan.hpp"
#include "game/masteries/skills/spirit/skill_shared_suffering.hpp"
#include "game/masteries/skills/spirit/skill_summon_skeleton.hpp"
#include "game/masteries/skills/spirit/spirit_skeleton.hpp"
#include "game/player/skills/player_skills.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
using enum SummonedSkeletonType;

class Spirit : public FightTest {
 protected:
  static const SpiritMasteryData& Tree() { return Skill_SummonSkeleton::Spirit(); }

  static void Slot(std::string_view node) {
    HeroSave().Progress.Player.Masteries.ActiveSkillSlots["1"] = Load<MasterySkillData>(node)->Guid();
    // The maximum is raised first, so Restore fills the mana up to 200.
    Hero().ManaPool().SetMaxValue(200);
    Hero().ManaPool().Restore();
    Step(0.5);
  }
  static void Cast() {
    Hero().Skills().PressSkill("1");
    // The button is held for one step, so that the press is seen before the release.
    Step();
    Hero().Skills().ReleaseSkill("1");
  }
  static bool Raised(size_t count) {
    return StepUntil([=] { return Allies().size() == count; });
  }
  static std::vector<Ref<AI>> Allies() {
    std::vector<Ref<AI>> allies;
    for (Ref<AI> ai : AI::Instances())
      if (ai && ai->IsSummoned && ai->Health()->IsAlive()) allies.push_back(ai);
    return allies;
  }
};

TEST_F(Spirit, SlotsFollowTheNodesAndKeepWhatWasChosen) {
  EXPECT_EQ(Tree().MaxSkeletonsCount(), 0);
  Learn("Mastery-Spirit-AddSkeleton-1");
  Learn("Mastery-Spirit-AddZombie-1");
  EXPECT_EQ(Tree().MaxSkeletonsCount(), 0);  // the skill that summons them isn't learned yet
  EXPECT_EQ(Tree().MaxZombiesCount(), 0);
  Learn("Mastery-Spirit-SummonMeleeSkeleton");
  Learn("Mastery-Spirit-SummonZombie");
  EXPECT_EQ(Tree().MaxSkeletonsCount(), 2);
  EXPECT_EQ(Tree().MaxZombiesCount(), 3);

  EXPECT_FALSE(Tree().SetSkeletonSlot(1, Archer));
  Learn("Mastery-Spirit-SummonArcherSkeleton");
  EXPECT_TRUE(Tree().SetSkeletonSlot(1, Archer));
  EXPECT_FALSE(Tree().SetSkeletonSlot(2, Melee));  // this slot is locked
  // Unlearning the archer makes the slot read as melee, but the choice is kept and returns when
  // the skill is learned again.
  Learn("Mastery-Spirit-SummonArcherSkeleton", 0);
  EXPECT_EQ(Tree().GetSkeletonSlot(1), Melee);
  Learn("Mastery-Spirit-SummonArcherSkeleton");
  EXPECT_EQ(Tree().GetSkeletonSlot(1), Archer);
  for (int none : {-1, 5}) EXPECT_FALSE(Tree().SetSkeletonSlot(none, Melee));
}

TEST_F(Spirit, CorpsesComeBeforeTheCorpseless) {
  using Plan = std::vector<SkeletonPlan::Rising>;
  const Ref<Health> alive = &Dummy({0, 0, 9});
  struct Case {
    SkeletonPlan::Slots Taken;
    int Corpses;
    bool Corpseless;
    Plan Expected;
  };
  // The first four slots are open, the fifth is locked. The flag in each expected pair tells
  // whether the skeleton rises from a corpse. Five corpses fill slots 0 to 2 in one go, while
  // without corpses a single skeleton rises. With slots 0 to 2 taken, slot 3 gets a corpseless one
  // although two corpses are there.
  constexpr bool Open[]{true, true, true, true, false};
  for (const Case& c : std::initializer_list<Case>{{{}, 5, true, {{0, true}, {1, true}, {2, true}}},
                                                   {{alive, nullptr, alive}, 5, false, {{1, true}}},
                                                   {{alive, alive, alive}, 2, true, {{3, false}}},
                                                   {{alive, alive, alive, alive}, 2, true, {}},
                                                   {{}, 0, true, {{0, false}}},
                                                   {{}, 0, false, {}}})
    EXPECT_EQ(SkeletonPlan::PlanRaise(c.Taken, Open, c.Corpses, c.Corpseless), c.Expected);
}

TEST_F(Spirit, ACorpselessSkeletonHoldsSomeHealthUntilItsTimeIsUp) {
  Learn("Mastery-Spirit-SummonMeleeSkeleton");
  Learn("Mastery-Spirit-CorpselessSkeletons");
  Slot("Mastery-Spirit-SummonMeleeSkeleton");
  const int whole = Hero().Health()->Value();
  Cast();
  ASSERT_TRUE(Raised(1));
  // A tenth of the health is locked: of 100, the hero has 90 left, and Restore must not fill the
  // locked part.
  EXPECT_EQ(Hero().Health()->Value(), whole - whole / 10);
  Hero().Health()->Restore();  // as when the hero gains a level
  EXPECT_EQ(Hero().Health()->Value(), whole - whole / 10);
  Step(62);
  EXPECT_TRUE(Allies().empty());
  EXPECT_EQ(Hero().Health()->LockedMaxValue(), 0);
}

TEST_F(Spirit, SummonsAndTheirPriceGoWithTheSkill) {
  Learn("Mastery-Spirit-SummonZombie");
  Slot("Mastery-Spirit-SummonZombie");
  Cast();
  ASSERT_TRUE(Raised(1));
  Step();
  EXPECT_EQ(Hero().ManaPool().LockedMaxValue(), 10);
  // Emptying the slot takes the skill away, and the zombie and the 10 locked mana must go with it.
  HeroSave().Progress.Player.Masteries.ActiveSkillSlots["1"] = "";
  Step(0.2);
  EXPECT_TRUE(Allies().empty());
  EXPECT_EQ(Hero().ManaPool().LockedMaxValue(), 0);
}

TEST_F(Spirit, ALostSkeletonComesBack) {
  AI& skeleton = *Spawn("Ally-Skeleton", {0, 0, 3}).Find<AI>();
  auto& spirit = SpiritSkeleton::Apply(skeleton, Melee);
  // At 3 m the skeleton isn't lost and nothing happens. At 26 m it is, and it must end up within 4
  // m of the hero.
  EXPECT_FALSE(spirit.BringBackIfLost());
  skeleton.Teleport({0, 0, 26});
  EXPECT_TRUE(spirit.BringBackIfLost());
  EXPECT_LT(Distance(skeleton.Tf().Position(), Position()), 4);
}

TEST_F(Spirit, AnEnemyBearsHisShareWhileHeIsNear) {
  Learn("Mastery-Spirit-SharedSuffering");
  auto& secondSlot = HeroSave().Progress.Player.Masteries.ActiveSkillSlots["2"];
  secondSlot = Load<MasterySkillData>("Mastery-Spirit-SharedSuffering")->Guid();
  Step(0.2);
  // The skill is taken out of the second slot and then put into the first, so the test also covers
  // one that was removed and added again.
  secondSlot = "";
  Slot("Mastery-Spirit-SharedSuffering");
  Health& bearer = Dummy({0, 0, 3});
  Step(0.5);
  Cast();
  const auto skill = Hero().Find<Skill_SharedSuffering>();
  ASSERT_TRUE(StepUntil([&] { return skill->CurrentTarget() == Ref<Health>(&bearer); }));
  // Both are healed first, so the pair holds what this one hit took from the hero and from the
  // bearer.
  auto hurt = [&](int damage) {
    Hero().Health()->Restore();
    bearer.Restore();
    Hero().Health()->TakeDamage(damage);
    return std::pair(Hero().Health()->MaxValue() - Hero().Health()->Value(), bearer.MaxValue() - bearer.Value());
  };
  // The shares needn't add up to the damage: the hero takes 80% of 15, which is 12, and the bearer
  // 30%, which is 4.5.
  EXPECT_EQ(hurt(15), std::pair(12, 4));  // 4.5 is rounded to even
  // At 26 m the bearer is too far away, and the hero takes the whole hit again.
  bearer.Tf().SetPosition({0, 0, 26});
  Step();
  EXPECT_EQ(hurt(15), std::pair(15, 0));
}
}  // namespace
