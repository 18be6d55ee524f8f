/*
 * Moves a thing between its place in the world and the hero's hands. Use reads the "carry" state
 * of his animator to choose between Release and Grab. The pickup animation ends in
 * SetCurrentMovable, and the putdown animation ends in LetGo, which calls Drop on his carry
 * interactor. The overloads Grab(Transform&) and Drop() do the physical part: they attach or free
 * the body, and they hold or release the home scene through _heldHome.
 */
#include "game/world/carrying/carry_overhead_intractable.hpp"

#include "engine/physics/rigid_body.hpp"
#include "engine/render/sprite.hpp"
#include "engine/scene/scene.hpp"
#include "game/animation/character_animator.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/player/interaction/hero_at_work.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(CarryOverheadIntractable);

Task<Ptr<Sprite>> GripIcon(bool isHeld) { return AssetRef<Sprite>(isHeld ? "release" : "grab").LoadSafe(); }

LocString CarryOverheadIntractable::NameFor(bool isCarried) {
  return isCarried ? LocString("Master", "Put down") : LocString("Master", "Pick up");
}

Ref<CarryOverheadIntractable> CarryOverheadIntractable::CarriedBy(const Player& hero) {
  return hero.Interactor().Carry().CurrentMovable().As<CarryOverheadIntractable>();
}

bool CarryOverheadIntractable::IsCarried() const { return Facade::Player && CarriedBy(*Facade::Player).Get() == this; }

// While the thing is carried, interacting would put it down, so a selected receiver that takes it
// blocks this. IsCarried is true only if a player exists, so Facade::Player can be used below.
bool CarryOverheadIntractable::CanInteract() const {
  if (!Mechanism::CanInteract()) return false;
  if (!IsCarried()) return true;
  return std::ranges::none_of(Facade::Player->Interactor().SelectedInteractables(), [&](Ref<IInteractable> other) {
    const auto receiver = other.As<ICarriedReceiver>();
    return receiver && receiver->Takes(*this);
  });
}

// Remembered at creation, because carrying moves the thing to another scene.
void CarryOverheadIntractable::OnCreated() { _home = Object().InScene(); }

Task<> CarryOverheadIntractable::Use(Ref<Player> hero) {
  co_await (hero->Animator()->Is("carry") ? Release(hero) : Grab(hero));
}

Task<bool> CarryOverheadIntractable::Grab(Ref<Player> hero) {
  const HeroAtWork work(*hero, "carry-overhead");
  // Alive() is read after the animation, since the thing may be destroyed during the wait.
  if (!co_await work.PlayUntil("Carry-Overhead-Pickup", "Pickup", &Tf()) || !Alive()) co_return false;
  hero->Interactor().Carry().SetCurrentMovable(this);
  co_return true;
}

Task<bool> CarryOverheadIntractable::Release(Ref<Player> hero) {
  const HeroAtWork work(*hero, "carry-overhead");
  if (!co_await work.PlayUntil("Carry-Overhead-Putdown", "Putdown")) co_return false;
  LetGo(*hero);
  co_return true;
}

void CarryOverheadIntractable::LetGo(Player& hero) {
  hero.Interactor().Carry().Drop();
  Animator& animator = hero.Animator()->Animator();
  // "carry" is a counter that stops at 0: 1 becomes 0, and 0 stays 0.
  animator.SetInteger("carry", std::max(animator.Integer("carry") - 1, 0));
}

void CarryOverheadIntractable::Grab(Transform& anchor) {
  KeepHomeLoaded();
  _body->SetKinematic(true);
  _body->Tf().SetParent(&anchor);
  if (_carriedRotation) _body->Tf().SetLocalRotation(*_carriedRotation);

  // Measured after the rotation is set, because turning the thing changes its world bounds.
  Bounds whole = Bounds::Nothing();
  for (auto collider : _body->FindAllBelow<Collider>())
    if (collider->Enabled()) whole = whole.With(collider->WorldBounds());
  // Brings the middle of the bounds to the anchor, wherever the pivot is. With the pivot at height
  // 1, the middle at 1.5 and the anchor at 2, the pivot moves to 1.5 and the middle to 2. Without
  // enabled colliders, nothing is shifted.
  if (!whole.IsEmpty()) Tf().SetPosition(Tf().Position() + anchor.Position() - whole.Center());
}

void CarryOverheadIntractable::Drop() {
  _body->Tf().SetParent(nullptr);
  _body->SetKinematic(false);
  if (_home && Object().InScene() != _home) Object().MoveTo(*_home);
  // Comes after the move, so that the hold on the home scene lasts until the thing is back in it.
  LetHomeUnload();
  InteractionsChanges.Raise(*this);
}

void CarryOverheadIntractable::KeepHomeLoaded() {
  // One hold is enough: LetHomeUnload releases once, so a second Acquire would stay unmatched.
  if (_heldHome) return;
  _heldHome = WorldStreamer::FindLoaded(_home);
  if (_heldHome) WorldStreamer::Acquire(*_heldHome).Detach();
}

void CarryOverheadIntractable::LetHomeUnload() {
  // The exchange empties _heldHome, so OnDestroyed after a Drop doesn't release the scene twice.
  if (auto home = std::exchange(_heldHome, std::nullopt)) WorldStreamer::ReleaseDelayed(*home).Detach();
}

void CarryOverheadIntractable::OnUpdate() {
  constexpr float LostAtSpeed = 50;  // it was flung away, or falls through the world
  if (_body && Length(_body->Velocity()) >= LostAtSpeed) ReturnToPlayerPosition();
}

void CarryOverheadIntractable::ReturnToPlayerPosition() {
  if (!_body || !Facade::Player || IsCarried()) return;
  // With its old speed, the thing would count as lost again at the next check.
  _body->SetVelocity({});
  _body->Tf().SetPosition(Facade::Player->Tf().Position() + Vec3::Up * 2);
}

void CarryOverheadIntractable::Describe(Fields& f) {
  f("body", _body, Fill::Self);
  f("carriedRotation", _carriedRotation);
}
