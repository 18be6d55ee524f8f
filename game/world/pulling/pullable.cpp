/*
 * Leads the hero through taking hold of a thing and letting it go, and moves the two while he
 * holds it. Interact starts Grab or LetGo as a detached task, and the thing counts as busy while
 * the animation plays. Attach and Detach keep the holder, the sound and the buttons in step. Move
 * leaves the motion itself to Slide or Turn of the derived class, and Circle helps with turning.
 */
#include "game/world/pulling/pullable.hpp"

#include "engine/assets/assets.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/render/sprite.hpp"
#include "engine/sound/sound_source.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/animation/character_animator.hpp"
#include "game/player/interaction/hero_at_work.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/world/carrying/carry_overhead_intractable.hpp"

LocString Pullable::Name() const { return IsHeld() ? LocString("Master", "Release") : LocString("Master", "Grab"); }
Task<Ptr<Sprite>> Pullable::IconProvider() { return GripIcon(IsHeld()); }

void Pullable::Interact(IInteraction&, PlayerInteractor& interactor) {
  PlayerPullInteractor& by = interactor.Pull();
  if (by.CurrentMovable())
    by.CurrentMovable()->Release(by);  // releases what he holds, even if he has chosen another thing next to it
  else
    Grab(&by).Detach();
}

void Pullable::ShakeOff() {
  if (_holder) _holder->Drop();
}

Task<> Pullable::Grab(Ref<PlayerPullInteractor> by) {
  _isBusy = true;
  // Runs at every co_return below, so a grab that fails halfway doesn't leave the thing busy.
  Finally done{[&] { _isBusy = false; }};
  HeroAtWork work(by->Player(), PlayerPullInteractor::HandsKey);
  if (!co_await work.FreeHands()) co_return;
  const auto grabbing = by->Player().Animator()->PlayLocked("PushPull-Grab");
  if (!grabbing->EntranceSuccess()) co_return;

  co_await StepUp(by);
  if (!Alive() || IsDisabled() || grabbing->IsDisposed()) co_return;  // it was taken from him, or he was hit
  by->SetCurrentMovable(this);
  // The hands stay free beyond the end of this task, until ReturnHands, which LetGo calls.
  work.KeepHandsFree();
  co_await grabbing->WaitForExit();
}

Task<> Pullable::StepUp(Ref<PlayerPullInteractor> by) {
  constexpr float ArmsLength = 0.5f;
  constexpr double Seconds = 0.25;
  Player& hero = by->Player();
  const Vec3 gap = Flat(Handle().ClosestPoint(by->Tf().Position()) - by->Tf().Position());
  // He ends up at arm's length from the nearest point of the handle: from 0.8 m away he steps 0.3
  // m forward, and from 0.3 m he steps 0.2 m back.
  const Vec3 stand = hero.Tf().Position() + Normalized(gap) * (Length(gap) - ArmsLength);

  HeroAtWork work(hero, PlayerPullInteractor::HandsKey);
  work.HoldLegs();
  // Gets the same time as his step, so that a toppled crate is upright when he arrives.
  MakeReady(Seconds);
  co_await Sequence(&hero).Append(hero.Mover().RotateToTarget(&Center())).Join(Tweens::Move(hero.Tf(), stand, Seconds));
}

Task<> Pullable::LetGo(Ref<PlayerPullInteractor> by) {
  const auto releasing = by->Player().Animator()->PlayLocked("PushPull-Release");
  if (!releasing->EntranceSuccess()) co_return;
  _isBusy = true;
  if (IsHeld()) by->SetCurrentMovable(nullptr);
  co_await releasing->WaitForExit();
  _isBusy = false;
  if (by) by->ReturnHands();
}

void Pullable::Attach(PlayerPullInteractor& by) {
  _holder = &by;
  InteractionsChanges.Raise(*this);
  // The sound runs for as long as he holds the thing, and Move only changes its volume, so it
  // starts silent.
  _moveSfx->Volume = 0;
  _moveSfx->Play();
  if (CanTurn()) ShowTurningButtons().Detach();
}

Task<> Pullable::ShowTurningButtons() {
  const auto buttons = co_await Assets::Spawn("MovableRotateUI");
  // Spawning takes time. Meanwhile he may have let go, or let go and grabbed again so that other
  // buttons are already there; then these are surplus.
  if (Alive() && IsHeld() && !_rotateUI)
    _rotateUI = buttons;
  else
    buttons->Destroy();
}

void Pullable::OnDestroyed() {
  if (_rotateUI) _rotateUI->Destroy();
}

void Pullable::Detach(PlayerPullInteractor&) {
  _holder = nullptr;
  InteractionsChanges.Raise(*this);
  _moveSfx->Stop();
  // Empties the field as well, because ShowTurningButtons keeps new buttons only if it is empty.
  if (auto buttons = std::exchange(_rotateUI, nullptr)) buttons->Destroy();
}

void Pullable::Move(PlayerPullInteractor& by) {
  PlayerMover& mover = by.Player().Mover();
  mover.ForceLook(mover.Tf().Forward());
  bool scrapes = false;
  // If he is in turning mode but the thing can't turn, neither branch runs and the sound fades
  // out.
  if (mover.Mover().Enabled() && !mover.IsRotatingMovable) {
    scrapes = Slide(mover);
  } else if (mover.Mover().Enabled() && CanTurn()) {
    Turn(mover);
    scrapes = true;
  }
  // The flag counts as 0 or 1, so a full fade takes one second: after 0.1 s of scraping, a volume
  // of 0.4 has become 0.5.
  _moveSfx->Volume = MoveTowards(_moveSfx->Volume, scrapes, float(Time::Delta()));
}

Pullable::Circling Pullable::Circle(PlayerMover& mover, Vec3 center, float sideways) {
  Transform& hero = mover.Tf();
  const Vec3 before = Flat(hero.Position() - center);
  mover.Mover().Move(hero.Right() * sideways);
  const Vec3 aside = Flat(hero.Position() - center);
  mover.Mover().Move(Normalized(aside) * Length(before) - aside);
  const Vec3 after = Flat(hero.Position() - center);
  mover.ForceLook(Normalized(-after));
  // For the small angles of a frame the sine is far more precise than the cosine.
  return {Dot(aside - before, hero.Right()), ToDegrees(std::atan2(Cross(before, after).Y, Dot(before, after)))};
}

void Pullable::Describe(Fields& f) { f("moveSfx", _moveSfx, Fill::Child); }
