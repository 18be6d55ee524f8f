/*
 * Plays the hero's push or pull together with the matching timeline of the lever, then flips the
 * saved flag. On the first frame the director shows the resting pose for the flag. Later, Use
 * picks the timeline by the side nearer to the hero and by the current state.
 */
#include "game/world/mechanisms/lever.hpp"

#include "engine/animation/timeline_director.hpp"
#include "game/animation/character_animator.hpp"
#include "game/player/interaction/hero_at_work.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(Lever);

void Lever::OnFirstFrame() { _director->Play(IsOn() ? _stateOn : _stateOff, WrapMode::Hold); }

Task<> Lever::Use(Ref<Player> hero) {
  const Vec3 from = hero->Tf().Position();
  const bool isAtOffSide = Distance(from, _offSide.Stand->Position()) < Distance(from, _onSide.Stand->Position());
  const Side& side = isAtOffSide ? _offSide : _onSide;
  // One comparison covers four cases: at the off side of a lever that is on, or the on side of one
  // that is off, he pulls; otherwise he pushes.
  const ::Name animation = isAtOffSide == IsOn() ? ::Name("Labber_Pull_2") : ::Name("Labber_Push");

  HeroAtWork work(*hero, HandsKey);
  if (!co_await work.StepTo(*side.Stand)) co_return;
  const auto throwing = hero->Animator()->PlayLocked(animation);
  // Neither timeline nor flag has changed yet, so leaving here keeps them in step.
  if (!throwing->EntranceSuccess()) co_return;
  _director->Play(IsOn() ? side.FromOnToOff : side.FromOffToOn, WrapMode::Hold);
  co_await throwing->WaitForExit();  // the lever is switched even if the hero is hit meanwhile
  Flag() = !IsOn();
}

void Lever::Side::Describe(Fields& f) {
  f("stand", Stand);
  f("fromOffToOn", FromOffToOn);
  f("fromOnToOff", FromOnToOff);
}

void Lever::Describe(Fields& f) {
  DescribeFlag(f);
  f("director", _director, Fill::Self);
  f("stateOn", _stateOn, Fill::Required);
  f("stateOff", _stateOff, Fill::Required);
  f("offSide", _offSide);
  f("onSide", _onSide);
}
