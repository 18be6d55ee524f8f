/*
 * Moves a load between three states: hanging, landed and spent. Pulling the post calls `Drop`,
 * which records the fall for the run and lets `Fall` lower the load, crush the square and raise
 * `Landed`. Once `AllowWinding` has been called, the post feeds time into `WindOn` until the load
 * hangs again. `Initialize` must come first, because it stores the key and the hanging pose that
 * winding returns to, and restores what an earlier visit left.
 */
#include "game/dungeons/echoes/traps/echoes_crane_drop.hpp"

#include <map>

#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/collider.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/dungeons/echoes/echoes_rope.hpp"
#include "game/dungeons/echoes/echoes_rope_post.hpp"
#include "game/dungeons/echoes/echoes_run_flags.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_trap_rules.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"

REGISTER_TYPE(EchoesCraneDrop);

// Kept outside the component, by its key, so that the progress outlives the room's objects.
static PerRunStore<std::map<Guid, float>> craneLoadsWound;  // 0 to 1, of loads that the hero has left half way up

namespace {
constexpr double CraneEffectSeconds = 4;

void ShowCranePart(const Ref<SceneObject>& part, bool shown) {
  if (part) part->SetActive(shown);
}
}  // namespace

void EchoesCraneDrop::OnCreated() {
  if (!_post) return;
  _post->Pulled.Add(this, [this](EchoesRopePost&) { Drop(); });
  _post->WindPressed.Add(this, &EchoesCraneDrop::Wind);
}

void EchoesCraneDrop::Initialize(const PlacedDungeonBlock& placed) {
  _key = EchoesRunFlags::Key(placed, _guid, "crane");
  // Must be read before `ShowLanded` or `ShowWound` moves the load.
  _hanging = {_load->Position(), _load->Rotation()};
  if (_ropeTaut) {
    const auto [top, bottom] = EchoesRope::EndsOf(_ropeTaut->Tf());
    _hook = top;
    // The top of the rope stays fixed in the world, while the bottom is kept relative to the load
    // and so follows it up.
    _ropeEnd = bottom - _hanging.Position;
  }
  if (!EchoesRunFlags::Get(_key)) {
    ShowHanging();
    if (_post) _post->SetArmed(true);
    return;
  }
  ShowLanded();
  // Comes after `ShowLanded`, which would put the load back on the ground and hide the rope.
  if (const auto wound = craneLoadsWound->find(_key); wound != craneLoadsWound->end()) ShowWound(wound->second);
}

void EchoesCraneDrop::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  block.Traps.push_back(
      {.Guid = _guid.ToString(), .Kind = TrapKind::CraneDrop, .KeepChain = place.KeepChain, .HitsEnemies = true});
}

bool EchoesCraneDrop::IsInSquare(Vec3 point) const {
  return EchoesTrapRules::InSquare(_landed->Position(), _landed->Rotation().ToEuler().Y, _size, point);
}

void EchoesCraneDrop::Drop() {
  if (std::exchange(_dropped, true)) return;
  if (_post) _post->SetArmed(false);
  // Recorded before the fall starts, so the load counts as fallen even if the room goes away in
  // the meantime.
  EchoesRunFlags::Set(_key, {_landed->Position(), _landed->Rotation()});
  Fall().Detach();
}

Task<> EchoesCraneDrop::Fall() {
  SoundManager::PlaySfx(Tf().Position(), _creakSfx);
  co_await Wait::Seconds(EchoesTrapRules::CraneDelay, this);
  ShowRope(false);
  co_await Tweens::Move(*_load, _landed->Position(), _fallSeconds).Ease(Ease::InQuad).TieTo(this).Done(this);
  Crush();
  ShowLanded();
  SoundManager::PlaySfx(_landed->Position(), _impactSfx);
  Effects::Play(_impact, {_landed->Position(), {}}, CraneEffectSeconds);
  Landed.RaiseLogged(*this);
}

void EchoesCraneDrop::Crush() const {
  using EchoesTrapRules::SquareAbove, EchoesTrapRules::SquareBelow;
  EchoesCrush::Victims below;
  // The box reaches from `SquareBelow` under the landing place to `SquareAbove` over it. With 1
  // and 3, its centre would be 1 m up and its half height 2 m, which spans -1 to 3 m.
  EchoesCrush::Collect({_landed->Position() + Vec3::Up * ((SquareAbove - SquareBelow) / 2),
                        {_size / 2, (SquareAbove + SquareBelow) / 2, _size / 2},
                        _landed->Rotation()},
                       below);
  // The box collects candidates, and a victim is hit if its own position is in the square. A body
  // that just reaches over the border is spared.
  for (const Ref<Health>& health : below.All())
    if (health && IsInSquare(health->Tf().Position())) EchoesCrush::Hit(health, _weight, EchoesCrush::FromAbove);
}

void EchoesCraneDrop::AllowWinding() {
  if (_post && _dropped && !_spent) _post->SetWindable(true);
}

Task<> EchoesCraneDrop::Wind(EchoesRopePost& post) {
  // A second press while the post is being wound must not start another winding.
  if (!_dropped || _spent || post.IsWinding()) co_return;
  if (co_await post.Wind(_winding, {this, &EchoesCraneDrop::WindOn})) OnWoundUp();
}

// Adds the share of the winding time that has passed: with 4 s in total, 1 s adds 0.25.
// `ShowWound` clamps the sum and stores it in `_wound`, so it must run before the progress is
// saved. Returns true when the load is fully up.
bool EchoesCraneDrop::WindOn(float seconds) {
  ShowWound(_wound + seconds / _windSeconds);
  (*craneLoadsWound)[_key] = _wound;
  return _wound >= 1;
}

// Forgets both the fall and the progress, so a later visit finds the load hanging.
void EchoesCraneDrop::OnWoundUp() {
  craneLoadsWound->erase(_key);
  EchoesRunFlags::Remove(_key);
  _wound = 0;
  ShowHanging();
  StopUsing();
  // Must follow `StopUsing`, which disarms the post. Winding stays off until the owner allows it
  // again after the next fall.
  _post->SetArmed(true);
}

void EchoesCraneDrop::ShowWound(float wound) {
  _wound = Clamp01(wound);
  if (_post) _post->ShowProgress(_wound);
  _load->SetPose(Lerp(_landed->Position(), _hanging.Position, _wound),
                 Slerp(_landed->Rotation(), _hanging.Rotation, _wound));
  // At 0 the load still lies on the ground, so its cover stays. Above 0 it is in the air and must
  // block neither bodies nor paths.
  if (_wound <= 0) return;
  SetCover(false);
  ShowRope(true);
  if (_ropeTaut) EchoesRope::Stretch(_ropeTaut->Tf(), _load->Position() + _ropeEnd, _hook);
}

void EchoesCraneDrop::ShowLanded() {
  _dropped = true;
  if (_post) _post->SetArmed(false);
  _load->SetPose(_landed->Position(), _landed->Rotation());
  ShowRope(false);
  ShowCranePart(_mark, false);
  SetCover(true);
}

void EchoesCraneDrop::ShowHanging() {
  _dropped = false;
  ShowRope(true);
  ShowCranePart(_mark, true);
  SetCover(false);
}

void EchoesCraneDrop::ShowRope(bool taut) const {
  ShowCranePart(_ropeTaut, taut);
  ShowCranePart(_ropeSlack, !taut);
}

void EchoesCraneDrop::SetCover(bool on) const {
  for (const Ref<Collider>& collider : _cover) collider->SetEnabled(on);
  if (_obstacle) _obstacle->SetEnabled(on);
}

void EchoesCraneDrop::StopUsing() const {
  if (!_post) return;
  _post->SetArmed(false);
  _post->SetWindable(false);
  _post->ShowProgress(0);
}

void EchoesCraneDrop::Shatter() {
  // A hanging load can't be shattered this way; `ShowSpent` handles that case.
  if (!_dropped) return;
  // A load that is already hidden has broken before, and the effect isn't played again.
  if (_load->Object().ActiveSelf()) Effects::Play(_breakEffect, {_load->Position(), {}}, CraneEffectSeconds);
  ShowSpent();
}

void EchoesCraneDrop::ShowSpent() {
  _spent = true;
  ShowLanded();
  // Must follow `ShowLanded`, which turns the cover on. Otherwise an invisible load would block
  // the way.
  SetCover(false);
  _load->Object().SetActive(false);
  StopUsing();
}

void EchoesCraneDrop::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("post", _post);
  f("load", _load, Fill::Required);
  f("landed", _landed, Fill::Required);
  f("size", _size);
  f("ropeTaut", _ropeTaut);
  f("ropeSlack", _ropeSlack);
  f("mark", _mark);
  f("cover", _cover);
  f("obstacle", _obstacle);
  f("impact", _impact);
  f("breakEffect", _breakEffect);
  f("creakSfx", _creakSfx);
  f("impactSfx", _impactSfx);
  _weight.Describe(f);
  f("fallSeconds", _fallSeconds);
  f("windSeconds", _windSeconds);
  _winding.Describe(f);
}
