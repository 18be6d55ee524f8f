/*
 * Watches a pushed block until its centre passes the lip, then takes it from the hero and tweens
 * it over the edge, where it crushes whoever is below. `Freeze` ends pushing for good and is
 * shared by falling, pinning and restoring, while `Remember` stores the resting place for the run.
 * A shove moves the block by tween too, and holds back tipping until it ends.
 */
#include "game/dungeons/echoes/traps/echoes_roller_block.hpp"

#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/echoes/echoes_run_flags.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_trap_rules.hpp"
#include "game/world/pulling/movable_crate_intractable.hpp"

REGISTER_TYPE(EchoesRollerBlock);

void EchoesRollerBlock::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  block.Traps.push_back(
      {.Guid = _guid.ToString(), .Kind = TrapKind::RollerBlock, .KeepChain = place.KeepChain, .HitsEnemies = true});
}

void EchoesRollerBlock::Initialize(const PlacedDungeonBlock& placed) {
  _key = EchoesRunFlags::Key(placed, _guid, "roller");
  const auto fallen = EchoesRunFlags::Get(_key);
  // A restored block goes straight to its place, without crushing anyone or raising `Landed`.
  if (!fallen) return;
  Freeze();
  Tf().SetPose(fallen->Position, fallen->Rotation);
  _isLanded = true;
}

// Returns the centre and three half-extent vectors along the block's axes. Without a box collider
// it assumes a cube of 1.5 m that stands on the origin, so its centre is 0.75 m up.
TurnedBox EchoesRollerBlock::Box() const {
  constexpr float Otherwise = 1.5f;
  const auto box = As<BoxCollider>(&_crate->Collider());
  const Vec3 half = box ? box->Size() * Tf().Scale() / 2 : Vec3::One * (Otherwise / 2);
  return {box ? Tf().ToWorld(box->Center()) : Tf().Position() + Tf().Up() * half.Y,
          {Tf().Right() * half.X, Tf().Up() * half.Y, Tf().Forward() * half.Z}};
}

void EchoesRollerBlock::Freeze() {
  _isFrozen = true;
  _crate->SetCanInteract(false);
  _crate->LieForGood();
}

void EchoesRollerBlock::Remember(const Pose& pose) const {
  // Before `Initialize` there is no key to store the pose under.
  if (_key) EchoesRunFlags::Set(_key, pose);
}

void EchoesRollerBlock::OnFrame() {
  if (_isFrozen || _isShoved || !_lip) return;
  if (EchoesTrapRules::RollerTips(_lip->Position(), _lip->Forward(), _crate->Collider().WorldBounds().Center()))
    TipAsync().Detach();
}

Task<> EchoesRollerBlock::TipAsync() {
  // Comes first, since `OnFrame` would otherwise start another fall on the next frame.
  Freeze();
  const Vec3 direction = Normalized(Flat(_lip->Forward()));
  const float bottom = _crate->Collider().WorldBounds().Min.Y;
  // A block whose bottom is already below the lip has less far to fall: 0.2 m below leaves 2.3 m
  // of the default 2.5. One above the lip still falls by `_drop`.
  const float fall = _drop + std::min(0.f, bottom - _lip->Position().Y);
  const Vec3 to = Tf().Position() + direction * _throw - Vec3::Up * fall;
  // A quarter turn about the level axis across the drop, which brings the top over to the front.
  const Quat turned = Quat::AngleAxis(90, Cross(Vec3::Up, direction)) * Tf().Rotation();
  Remember({to, turned});  // now, since its room may be unloaded while it falls

  co_await Sequence(this)
      .Append(Tweens::Move(Tf(), to, _tipSeconds).Ease(Ease::InQuad))
      .Join(Tweens::Turn(Tf(), turned, _tipSeconds).Ease(Ease::InSine));
  // The block may have been destroyed during the tween.
  if (!Alive()) co_return;
  Crush(direction);
  SoundManager::PlaySfx(Tf().Position(), _impactSfx);
  _isLanded = true;
  Landed.RaiseLogged(*this);
}

void EchoesRollerBlock::Crush(Vec3 direction) {
  const Vec3 centre = _crate->Collider().WorldBounds().Center();
  // Centred on the block where it has landed, but sized by `_crushSize` instead of the collider.
  EchoesCrush::HitAll({centre, _crushSize / 2, Quat::Look(direction)}, _weight, EchoesCrush::FromAbove);
}

void EchoesRollerBlock::Pin() {
  Freeze();
  _isLanded = true;
  Remember({Tf().Position(), Tf().Rotation()});
}

Task<> EchoesRollerBlock::ShoveAsync(Vec3 to, double seconds) {
  _crate->ShakeOff();
  RigidBody& body = _crate->Body();
  // Physics would otherwise work against the tween.
  body.SetKinematic(true);
  _isShoved = true;
  // Runs however the shove ends. A block that was pinned on the way stays kinematic, and its final
  // place replaces the one that `Pin` stored.
  const Finally settled{[&] {
    _isShoved = false;
    if (!Alive()) return;
    body.SetKinematic(_isFrozen || _crate->IsHeld());
    if (_isLanded) Remember({Tf().Position(), Tf().Rotation()});
  }};
  co_await Tweens::Move(Tf(), to, seconds).Ease(Ease::OutQuad);
}

void EchoesRollerBlock::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("crate", _crate, Fill::Self);
  f("lip", _lip);
  f("drop", _drop);
  f("throw", _throw);
  f("tipSeconds", _tipSeconds);
  f("crushSize", _crushSize);
  f("impactSfx", _impactSfx);
  _weight.Describe(f);
}
