/*
 * Moves a held enemy from its hiding place to a landing and hands it back to its own AI. The
 * caller gives up the hold by moving it in, and the coroutine keeps it until the enemy is down.
 * The landing is chosen separately, so a caller can use a fixed place instead of one beside the
 * hero.
 */
#include "game/dungeons/echoes/windlass/echoes_drop.hpp"

#include "engine/navigation/nav.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_ambush_rules.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

Vec3 EchoesDrop::LandingBesideHero(Vec3 from, int index) {
  constexpr float GroundReach = 2.5f;
  // Without a player the search starts around `from` itself. If no ground lies within reach of the
  // target, the hero's own position is the landing.
  const Vec3 hero = Facade::Player ? Facade::Player->Tf().Position() : from;
  return Nav::Nearest(EchoesAmbushRules::DropTarget(hero, from, index), GroundReach, DungeonNavAreas::Ground())
      .value_or(hero);
}

Task<> EchoesDrop::ComeOut(HeldEnemy held, Vec3 landing, EchoesEntrance entrance, EchoesJump jump) {
  constexpr float Aside = 0.01f;
  constexpr double SlideSeconds = 0.5;
  const Ref<AI> enemy = held.Enemy();
  if (!held.IsAlive()) co_return;
  held.Lift();
  Transform& body = enemy->Tf();
  // Only the flat direction counts, so the body stays upright. Straight below there is no
  // direction to face, and the rotation stays.
  if (const Vec3 ahead = Flat(landing - body.Position()); Length(ahead) > Aside) body.SetRotation(Quat::Look(ahead));

  if (entrance == EchoesEntrance::SlideFromCrack)
    co_await Tweens::Move(body, landing, SlideSeconds).Ease(Ease::OutQuad);
  else
    co_await Tweens::Jump(body, landing, jump.Height, 1, jump.Seconds).Ease(Ease::Linear);
  // The enemy may have died on the way, and then it must not be set down or given a target.
  if (!held.IsAlive()) co_return;

  // Set down before it is let go, at the place that the body really reached.
  held.SetDown(enemy->Tf().Position());
  held.LetGo();
  if (const auto finder = enemy->TargetFinder(); finder && Facade::Player) finder->SetTarget(&Facade::Player->Object());
}
