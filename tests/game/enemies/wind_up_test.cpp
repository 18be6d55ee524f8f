/*
 * Plays each enemy's blows on its animator and checks that the body visibly changes shape soon
 * enough before the blow lands. The outline in the start state is compared with the one a set
 * warning time before the blow's first hit event. Kinds in the table bring their own start state,
 * blows and warning, while the other enemy kinds get defaults and have their blows found in the
 * controller's JSON record. The outlines are sampled vertices turned into the camera's axes, so
 * only a change that shows in the picture counts.
 */
#include "engine/assets/assets.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/animation/character_animator.hpp"
#include "game/enemies/bosses/boss_data.hpp"
#include "game/enemies/bosses/boss_flags.hpp"
#include "tests/game/enemies/enemy_kinds.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
class WindUps : public EnemyTest {
 protected:
  // Every eighth vertex of the body as the game's camera sees it, in metres from the place of the body.
  static std::vector<Vec2> Outline(const SkinnedRenderer& skin) {
    // Undoing the camera's pitch of 48 degrees puts X and Y in the picture plane. Z, the depth, is
    // dropped below, so a limb that moves straight towards the camera does not count as a change.
    const Quat toCamera = Inverse(Quat::Euler(48, 0, 0));
    std::vector<Vec2> points;
    for (uint32_t i = 0; i < skin.Shape()->Positions.size(); i += 8) {
      const Vec3 seen = toCamera * (skin.VertexInWorld(i) - skin.Tf().Position());
      points.push_back({seen.X, seen.Y});
    }
    return points;
  }

  // How far `outline` reaches beyond `other`.
  static float Beyond(const std::vector<Vec2>& outline, const std::vector<Vec2>& other) {
    // Takes the nearest point of `other` for each point of `outline` and keeps the largest of
    // these distances. It is not symmetric: points at 0 and 3 against a single one at 0 give 3,
    // the other way round 0, so the test asks both ways. An empty `outline` gives 0, an empty
    // `other` Infinity.
    float farthest = 0;
    for (Vec2 point : outline) {
      float nearest = Infinity;
      for (Vec2 near : other) nearest = std::min(nearest, Distance(point, near));
      farthest = std::max(farthest, nearest);
    }
    return farthest;
  }

  // Text that has "hit" anywhere in it counts, in lower case only. The names in OtherBlows must
  // match as a whole.
  static bool IsHit(const AnimationEvent& event) {
    constexpr Name OtherBlows[]{"flame", "a-start", "scream",   "shot", "grab",
                                "shoot", "Shoot",   "cast-end", "jump", "laser-start"};
    return event.Text.Text().contains("hit") || std::ranges::count(OtherBlows, event.Text) > 0;
  }

  // Returns the blows that the controller adds itself. It may inherit others that the enemy never uses.
  static std::vector<Name> OwnBlows(const AnimatorController& controller) {
    // The controller must be an asset that can be found by its name. The path is relative, so the
    // tests must run in the folder that holds "content".
    const AssetInfo& info = *Assets::Find(controller.AssetName());
    const JsonDocument file = JsonDocument::Load(std::filesystem::path("content") / info.File);
    std::vector<Name> blows;
    const auto add = [&](const JsonNode& record) {
      if (record["$name"].Text() != info.Name) return;
      record["states"].Members([&](std::string_view name, const JsonNode&) {
        // The record supplies only the state names, while the clip comes from the loaded
        // controller. States without a clip, or whose clip has no hit event, are passed over.
        const auto& clip = controller.State(0, Name(name)).Clip;
        if (clip && std::ranges::any_of(clip->Events, &WindUps::IsHit)) blows.push_back(Name(name));
      });
    };
    // A content file may hold a list of records or a single one at its root, so both shapes are
    // tried. What does not carry the controller's name adds nothing.
    file.Root().Items(add);
    add(file.Root());
    return blows;
  }
};

TEST_F(WindUps, EveryBlowChangesTheOutlineInTimeToBeDodged) {
  // Fade is in seconds. LeastChange is in metres and must be exceeded by at least one sampled
  // point.
  constexpr float Fade = 0.2f, LeastChange = 0.2f;
  constexpr float OfGiants = 0.8f;  // a longer warning, since their blows reach far
  // Before is the state that each blow starts from, and Warning the seconds before the hit at
  // which the outline must already have changed.
  struct Kind {
    std::string Enemy;
    Name Before = "Entry";
    std::vector<Name> Blows;  // empty: those that OwnBlows finds
    float Warning = 0.4f;
  };
  // Blows listed here replace the search by OwnBlows altogether, so a new blow of one of these
  // enemies is tested only once it is added to its row.
  const std::vector<Kind> table{
      {"GiantWorm", "Idle", {"Attack01", "Attack02"}},
      {"Bat", "Fly Idle", {"Attack 1", "Attack 2", "Idle Break"}},
      {"Plant", "AttackIdle", {"Attack01", "Attack02"}},
      {"Skeleton",
       "IdleTurn",
       {"Enemy_Attack_1_OffBeat", "Enemy_Attack_2_OffBeat", "Enemy_Attack_3_2_OffBeat", "Enemy_Attack_4_All",
        "Enemy_Attack_5_OffBeat", "Armed-Attack-Dual1"}},
      {"SkeletonMage", "walk back", {"Draw", "Hero-Staff-Cast"}},
      {"Soldier",
       "Movement-Strafe",
       {"Hero-Light-1", "Hero-Light-2", "Hero-Light-3", "Armed-Attack-Kick-L1", "Shield-Bash1"}},
      {"Fishman", "Turn", {"Attack_1", "Attack_2", "Attack_3", "Attack_Bow"}},
      {"Wraith", "Walking", {"Attack1", "Attack3", "Attack12"}},
      {"MarbleStatue",
       "Walk",
       {"Attack Stomp 1", "Attack Stomp 2", "Attack Down 1", "Attack Pierce", "Attack Splash", "Cast"}},
      {"Medusa",
       "idle",
       {"ClawsRightAttack", "doubleClawsAttack", "Claws2HitComboAttack", "Claws3HitComboAttack", "jumpSmashAttack",
        "Claws2HitComboForward_RM", "jumpSmashAttack_RM", "stinger3HitComboAttack_RM", "jump_RM", "shootArrowAllInOne",
        "castStatueSpell"}},
      {"Minotaur", "Turn", {"Attack1", "Attack2", "RamStart"}},
      {"Hydra",
       "hydra-body-idle",
       {"hydra-tail-left", "hydra-tail-right", "hydra-claw-left", "hydra-claw-right"},
       OfGiants},
      {"Orniskra", "Walk", {"Attack 1", "Attack 2", "Attack 3"}},
      {"Zombie", "Walking", {"Attack1", "Attack3", "Attack12"}},
      {"Satyr",
       "IdleTurn",
       {"Attack in Place", "Attack in Place 2", "Attack in Place 3", "Combo", "FlipAttack", "Hook Punch", "Kick"}},
      {"SatyrArcher", "walk back", {"Draw", "kick"}},
      {"Archer", "walk back", {"Draw"}},
      {"SkeletonArcher", "walk back", {"Draw"}},
      {"SoldierArcher", "walk back", {"Draw"}},
      {"FishmanArcher", "Turn", {"Attack_Bow"}},
      {"RockMonster", "Walk", {"Attack01a", "Attack01b", "Attack02", "Jump", "Magic"}, OfGiants},
      {"SkeletonGeneral",
       "Idle",
       {"Skill3", "OH_GreatSword_Attack1", "OH_GreatSword_Attack2", "OH_GreatSword_Attack3",
        "OH_GreatSword_HeavyAttack1", "OH_GreatSword_HeavyAttack2"},
       OfGiants},
      {"Cyclops",
       "Idle",
       {"Ready", "Attack_Stomp_1", "Attack_Stomp_2", "ElementalGolem-Attack_1", "ElementalGolem-Attack_2", "combo-1",
        "combo-2", "combo-3", "Attack_1-1", "Attack_1-2", "Attack_2-1", "Attack_2-2"},
       OfGiants}};
  BossFlags(Facade::Bosses->HydraBlack->Guid()).Arrived() = true;  // otherwise the hydra lies hidden
  std::vector<Kind> kinds = table;
  for (const EnemyKind& kind : EnemyKind::All())
    if (std::ranges::find(table, kind.Name, &Kind::Enemy) == table.end()) kinds.push_back({.Enemy = kind.Name});
  for (const Kind& kind : kinds) {
    AI& enemy = Statue("Enemy-" + kind.Enemy, {0, 0, 20}, {}, 130);
    Animator& animator = enemy.Animator()->Animator();
    const SkinnedRenderer& skin = *animator.Find<SkinnedRenderer>();
    const std::vector<Name> blows = kind.Blows.empty() ? OwnBlows(*animator.Controller()) : kind.Blows;
    // Without this, a kind with no blows would pass with nothing tested. The run goes on to the
    // other kinds after a failure.
    EXPECT_FALSE(blows.empty()) << kind.Enemy << " has no blows of its own: list them here";
    for (Name blow : blows) {
      // The start state is entered anew for each blow, so that the blow before it does not shape
      // the outline to compare with.
      animator.Play(kind.Before);
      animator.Step(0.01f);
      const std::vector<Vec2> before = Outline(skin);
      animator.CrossFade(blow, Fade);
      // Must be read before the step below: the blow is the next clip only while the fade lasts,
      // and the step may well outlast it.
      const AnimationClip& clip = *animator.NextClips(0)[0].Clip;
      const auto hit = std::ranges::find_if(clip.Events, &WindUps::IsHit);
      // With a hit at 1 s the step is 0.6 s at the usual warning and 0.2 s for giants. Only the
      // first hit event found counts, so later hits of a combo are not measured.
      animator.Step((hit == clip.Events.end() ? clip.Length : hit->Time) -
                    kind.Warning);  // drawing a bow has no hit event: the arrow flies at its end
      const std::vector<Vec2> now = Outline(skin);
      EXPECT_GT(std::max(Beyond(now, before), Beyond(before, now)), LeastChange) << kind.Enemy << " " << blow.Text();
    }
    enemy.Object().DestroyNow();
  }
}
}  // namespace
