#include "engine/render/skinned_renderer.hpp"
#include "game/animation/character_animator.hpp"
#include "game/enemies/bosses/boss_data.hpp"
#include "game/enemies/bosses/boss_flags.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
class WindUps : public EnemyTest {
 protected:
  // Where the vertices of the body lie in the game's picture, in metres, without the way that it has made.
  static std::vector<Vec2> Outline(const SkinnedRenderer& skin) {
    const Quat toCamera = Inverse(Quat::Euler(48, 0, 0));
    std::vector<Vec2> points;
    for (uint32_t i = 0; i < skin.Shape()->Positions.size(); i += 8) {
      const Vec3 seen = toCamera * (skin.VertexInWorld(i) - skin.Tf().Position());
      points.push_back({seen.X, seen.Y});
    }
    return points;
  }

  // How far the one sticks out of the other.
  static float Beyond(const std::vector<Vec2>& outline, const std::vector<Vec2>& other) {
    float farthest = 0;
    for (Vec2 point : outline) {
      float nearest = Infinity;
      for (Vec2 near : other) nearest = std::min(nearest, Distance(point, near));
      farthest = std::max(farthest, nearest);
    }
    return farthest;
  }
};

TEST_F(WindUps, EveryBlowChangesTheOutlineInTimeToBeDodged) {
  constexpr float Fade = 0.2f, LeastChange = 0.2f;
  constexpr float OfGiants = 0.8f;  // whose blows reach far
  struct Kind {
    std::string_view Address;
    Name Before;
    std::vector<Name> Blows;
    float Warning = 0.4f;
  };
  const Kind kinds[]{
      {"Enemy-Boar", "Turn", {"BAttack Bite", "BAttack Fangs 1", "BAttack Fangs 2", "BAttack Fangs Front"}},
      {"Enemy-DemonDog", "AttackIdle1", {"Attack1", "Attack2", "Bark2"}},
      {"Enemy-Spider", "Idle", {"Attack"}},
      {"Enemy-Mantis", "Idle", {"Attack_1", "Attack_2"}},
      {"Enemy-HalfSlider",
       "HalfSpider_CombatIdle",
       {"HalfSpider_Attack_01", "HalfSpider_Attack_02", "armed-attack-1", "armed-attack-spear"}},
      {"Enemy-GiantWorm", "Idle", {"Attack01", "Attack02"}},
      {"Enemy-Harpy", "Harpy_CombatIdle", {"Harpy_Attack_01", "Harpy_Attack_02", "SkillAttack"}},
      {"Enemy-Bat", "Fly Idle", {"Attack 1", "Attack 2", "Idle Break"}},
      {"Enemy-Wasp", "Idle", {"Attack_2"}},
      {"Enemy-Mushroom", "MushIdle", {"MushAttack01", "MushAttack02", "MushAttack03"}},
      {"Enemy-Plant", "AttackIdle", {"Attack01", "Attack02"}},
      {"Enemy-Cobra", "AlertIdle", {"Attack1", "Attack2", "Attack3", "Spit1"}},
      {"Enemy-Turtle", "Idle", {"WalkAttack", "WalkClawAttack"}},
      {"Enemy-Scorpion", "Attack Idle", {"Attack R", "Attack L", "Attack Tail", "Attack Bite Fast"}},
      {"Enemy-Skeleton",
       "IdleTurn",
       {"Enemy_Attack_1_OffBeat", "Enemy_Attack_2_OffBeat", "Enemy_Attack_3_2_OffBeat", "Enemy_Attack_4_All",
        "Enemy_Attack_5_OffBeat", "Armed-Attack-Dual1"}},
      {"Enemy-SkeletonMage", "walk back", {"Draw", "Hero-Staff-Cast"}},
      {"Enemy-Soldier",
       "Movement-Strafe",
       {"Hero-Light-1", "Hero-Light-2", "Hero-Light-3", "Armed-Attack-Kick-L1", "Shield-Bash1"}},
      {"Enemy-Fishman", "Turn", {"Attack_1", "Attack_2", "Attack_3", "Attack_Bow"}},
      {"Enemy-Wraith", "Walking", {"Attack1", "Attack3", "Attack12"}},
      {"Enemy-Weeper", "Walk", {"Cast01"}},
      {"Enemy-MarbleStatue",
       "Walk",
       {"Attack Stomp 1", "Attack Stomp 2", "Attack Down 1", "Attack Pierce", "Attack Splash", "Cast"}},
      {"Enemy-Limos", "IdleTurn", {"Mutant Swiping", "Grab", "LimosLeech", "Mutant Jump In"}},
      {"Enemy-Medusa",
       "idle",
       {"ClawsRightAttack", "doubleClawsAttack", "Claws2HitComboAttack", "Claws3HitComboAttack", "jumpSmashAttack",
        "Claws2HitComboForward_RM", "jumpSmashAttack_RM", "stinger3HitComboAttack_RM", "jump_RM", "shootArrowAllInOne",
        "castStatueSpell"}},
      {"Enemy-LegacyMinotaur",
       "Turn",
       {"Attack-1", "Attack-2", "Attack-3", "ArmedAttack-1", "ArmedAttack-2", "ArmedAttack-3", "ArmedAttack-4",
        "ArmedAttack-5", "ArmedAttack-6", "Kick"}},
      {"Enemy-Minotaur", "Turn", {"Attack1", "Attack2", "RamStart"}},
      {"Enemy-Hydra",
       "hydra-body-idle",
       {"hydra-tail-left", "hydra-tail-right", "hydra-claw-left", "hydra-claw-right"},
       OfGiants},
      {"Enemy-Orniskra", "Walk", {"Attack 1", "Attack 2", "Attack 3"}},
      {"Enemy-Hound", "Satyr_Male_Walk", {"Satyr_Attack_01", "Satyr_Attack_02"}},
      {"Enemy-Zombie", "Walking", {"Attack1", "Attack3", "Attack12"}},
      {"Enemy-Satyr",
       "IdleTurn",
       {"Attack in Place", "Attack in Place 2", "Attack in Place 3", "Combo", "FlipAttack", "Hook Punch", "Kick"}},
      {"Enemy-SatyrArcher", "walk back", {"Draw", "kick"}},
      {"Enemy-Archer", "walk back", {"Draw"}},
      {"Enemy-RockMonster", "Walk", {"Attack01a", "Attack01b", "Attack02", "Jump", "Magic"}, OfGiants},
      {"Enemy-SkeletonGeneral",
       "Idle",
       {"Skill3", "OH_GreatSword_Attack1", "OH_GreatSword_Attack2", "OH_GreatSword_Attack3",
        "OH_GreatSword_HeavyAttack1", "OH_GreatSword_HeavyAttack2"},
       OfGiants},
      {"Enemy-Cyclops",
       "Idle",
       {"Ready", "Attack_Stomp_1", "Attack_Stomp_2", "ElementalGolem-Attack_1", "ElementalGolem-Attack_2", "combo-1",
        "combo-2", "combo-3", "Attack_1-1", "Attack_1-2", "Attack_2-1", "Attack_2-2"},
       OfGiants}};
  BossFlags(Facade::Bosses->HydraBlack->Guid()).Arrived() = true;  // else it lies hidden
  for (const Kind& kind : kinds) {
    AI& enemy = Statue(kind.Address, {0, 0, 20}, {}, 130);
    Animator& animator = enemy.Animator()->Animator();
    const SkinnedRenderer& skin = *animator.Find<SkinnedRenderer>();
    for (Name blow : kind.Blows) {
      animator.Play(kind.Before);
      animator.Step(0.01f);
      const std::vector<Vec2> before = Outline(skin);
      animator.CrossFade(blow, Fade);
      const AnimationClip& clip = *animator.NextClips(0)[0].Clip;
      auto isHit = [](const AnimationEvent& event) {
        constexpr Name OtherBlows[]{"flame", "a-start", "scream",   "shot", "grab",
                                    "shoot", "Shoot",   "cast-end", "jump", "laser-start"};
        return event.Text.Text().contains("hit") || std::ranges::count(OtherBlows, event.Text) > 0;
      };
      const auto hit = std::ranges::find_if(clip.Events, isHit);
      animator.Step((hit == clip.Events.end() ? clip.Length : hit->Time) -
                    kind.Warning);  // an arrow leaves after the draw
      const std::vector<Vec2> now = Outline(skin);
      EXPECT_GT(std::max(Beyond(now, before), Beyond(before, now)), LeastChange) << kind.Address << " " << blow.Text();
    }
    enemy.Object().DestroyNow();
  }
}
}  // namespace
