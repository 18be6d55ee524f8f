/*
 * Pulling the post calls Collapse, which stores the fall among the run's flags and starts Fall:
 * the pivot shakes, tips and drops, then the box below is crushed and the rubble appears.
 * Initialize reads the flag, and a scaffold that fell earlier starts as rubble, without the
 * animation or the crush. Objective slots inside the box are moved beside it either way, by Fall
 * with a tween and by ClearRubble at once.
 */
#include "game/dungeons/echoes/props/echoes_scaffold_collapse.hpp"

#include "engine/navigation/nav.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/scene/scene.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/echoes/echoes_rope_post.hpp"
#include "game/dungeons/echoes/echoes_run_flags.hpp"
#include "game/dungeons/objectives/content/dungeon_objective_slot.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"

REGISTER_TYPE(EchoesScaffoldCollapse);

void EchoesScaffoldCollapse::Initialize(const PlacedDungeonBlock& placed) {
  _key = EchoesRunFlags::Key(placed, _guid, "scaffold");
  _isFallen = bool(EchoesRunFlags::Get(_key));
  // The standing state comes first; ShowFallen below reverses it if the flag is set.
  for (const auto& obstacle : _obstacles) obstacle->SetEnabled(false);
  _rubble->SetActive(false);
  _post->SetArmed(!_isFallen);
  if (!_isFallen) return;
  ShowFallen();
  ClearRubble().Detach();
}

Task<> EchoesScaffoldCollapse::ClearRubble() {
  // BuriedSlots searches the whole scene, so the search waits until the room is awake instead of
  // running within Initialize.
  co_await RoomAwakes(*this);
  for (const auto& slot : BuriedSlots()) slot->Tf().SetPosition(LandingOf(slot->Tf().Position()));
}

void EchoesScaffoldCollapse::OnCreated() {
  _post->Pulled.Add(this, [this](EchoesRopePost&) { Collapse(); });
}

void EchoesScaffoldCollapse::Collapse() {
  // Marks the fall and returns the old value in one step, so a second call does nothing.
  if (std::exchange(_isFallen, true)) return;
  _post->SetArmed(false);
  // Stored before the animation, so a block that is initialized again in the middle of the fall
  // finds the scaffold down.
  EchoesRunFlags::Set(_key, {Tf().Position(), Tf().Rotation()});
  Fall().Detach();
}

Task<> EchoesScaffoldCollapse::Fall() {
  constexpr Vec3 ShakeDegrees{1.5f, 0, 1.5f};
  constexpr int Vibrations = 22;
  SoundManager::PlaySfx(_pivot->Position(), _crackSfx);
  co_await Tweens::ShakeRotation(*_pivot, ShakeDegrees, _crackSeconds, {.Swings = Vibrations, .Randomness = 0})
      .Done(this);

  // The deck stops being solid before the pivot moves, so its colliders don't carry anyone down.
  SetDeck(false);
  // The slots, the tilt and the drop all take `_fallSeconds`, which is why only the last of these
  // tweens is awaited.
  for (const auto& slot : BuriedSlots())
    Tweens::Move(slot->Tf(), LandingOf(slot->Tf().Position()), _fallSeconds).Ease(Ease::InQuad);
  const Quat tipped = _pivot->LocalRotation() * Quat::Euler(_tipEuler);
  Tweens::TurnLocal(*_pivot, tipped, _fallSeconds).Ease(Ease::InQuad);
  co_await Tweens::Move(*_pivot, _pivot->Position() - Vec3::Up * _dropHeight, _fallSeconds)
      .Ease(Ease::InQuad)
      .Done(this);

  Crush();
  if (_dust) _dust->Play();
  SoundManager::PlaySfx(_crush->Position(), _fallSfx);
  ShowFallen();
}

void EchoesScaffoldCollapse::Crush() const {
  // The box wants half extents, hence half of the scale.
  EchoesCrush::HitAll({_crush->Position(), _crush->Scale() / 2, _crush->Rotation()}, _weight, EchoesCrush::FromAbove);
}

bool EchoesScaffoldCollapse::InCrush(Vec3 point) const {
  // In local space the box is 1 long on each side, so 0.5 is the limit whatever its scale or
  // rotation.
  const Vec3 there = _crush->ToLocal(point);
  return std::abs(there.X) <= 0.5f && std::abs(there.Y) <= 0.5f && std::abs(there.Z) <= 0.5f;
}

Vec3 EchoesScaffoldCollapse::LandingOf(Vec3 thing) const {
  constexpr float Margin = 0.5f, GroundReach = 1.5f;
  const Vec3 across = _crush->Right();
  // Picks the side of the box that is farther from the hinge. With an unrotated box 4 wide, its
  // centre at x 3 and the hinge at x 0, `side` is 1, the edge is at x 5 and the thing lands at x
  // 5.5. It keeps its place along the box's z axis.
  const float side = Dot(_crush->Position() - _pivot->Position(), across) < 0 ? -1 : 1;
  const Vec3 edge = _crush->ToWorld({side / 2, -0.5f, _crush->ToLocal(thing).Z});
  const Vec3 beside = edge + across * (side * Margin);
  // If there is no walkable point within reach, the computed one is used as it is.
  return Nav::Nearest(beside, GroundReach).value_or(beside);
}

std::vector<Ref<DungeonObjectiveSlot>> EchoesScaffoldCollapse::BuriedSlots() const {
  constexpr bool AlsoInactive = true;
  std::vector<Ref<DungeonObjectiveSlot>> buried;
  for (const auto& root : Object().InScene()->Roots())
    for (const auto& slot : root->FindAllBelow<DungeonObjectiveSlot>(AlsoInactive))
      if (InCrush(slot->Tf().Position())) buried.push_back(slot);
  return buried;
}

void EchoesScaffoldCollapse::SetDeck(bool solid) const {
  for (const auto& collider : _deckColliders) collider->SetEnabled(solid);
}

void EchoesScaffoldCollapse::ShowFallen() const {
  _section->SetActive(false);
  _rubble->SetActive(true);
  // Fall has done this already, but Initialize comes here without it.
  SetDeck(false);
  for (const auto& obstacle : _obstacles) obstacle->SetEnabled(true);
}

void EchoesScaffoldCollapse::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  block.Traps.push_back({.Guid = _guid.ToString(),
                         .Kind = TrapKind::ScaffoldCollapse,
                         .KeepChain = place.KeepChain,
                         .HitsEnemies = true});
}

void EchoesScaffoldCollapse::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("post", _post, Fill::Required);
  f("pivot", _pivot, Fill::Required);
  f("tipEuler", _tipEuler);
  f("dropHeight", _dropHeight);
  f("section", _section, Fill::Required);
  f("rubble", _rubble, Fill::Required);
  f("deckColliders", _deckColliders);
  f("crush", _crush, Fill::Required);
  f("obstacles", _obstacles);
  f("crackSeconds", _crackSeconds);
  f("fallSeconds", _fallSeconds);
  f("dust", _dust);
  f("crackSfx", _crackSfx);
  f("fallSfx", _fallSfx);
  _weight.Describe(f);
}
