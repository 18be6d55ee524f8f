/*
 * Takes a statue from Dormant to Toppled, or to Awake and then Slain, and plays what belongs to
 * each change. Cutting the rope leads through Cut, Topple and Fall; a blow or the hero's approach
 * leads through Wake and Rise to a spawned enemy, whose death ends in OnSlain. SetState stores
 * each change for the run, and Initialize reads it back when the statue is placed again. If
 * Managed is set, cuts and blows only raise events, and the trial answers by calling Topple or
 * Wake.
 */
#include "game/dungeons/echoes/statues/echoes_plinth_statue.hpp"

#include "engine/physics/collider.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/echoes/echoes_stake.hpp"
#include "game/dungeons/echoes/hero_struck.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_topple_marks.hpp"
#include "game/dungeons/modifiers/dungeon_run_modifiers.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_family_spot.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(EchoesPlinthStatue);

namespace {
PerRunStore<std::map<Guid, PlinthState>> plinthStates;

void ShowIf(bool shown, const Ref<SceneObject>& object) {
  if (object) object->SetActive(shown);
}
}  // namespace

void EchoesPlinthStatue::Initialize(const PlacedDungeonBlock& placed) {
  _block = placed.Block;
  _rollKey = fmt::format("{}:plinth", placed.IdOf(_guid).ToString());
  // The key joins the block's guid with the statue's placed id, so the same statue finds its state
  // again, while one in another block has its own.
  _key = BlockGuids::Scoped(placed.BlockGuid, _rollKey);
  if (const auto known = plinthStates->find(_key); known != plinthStates->end()) _state = known->second;
  Show(_state);
  ArmStake();
  // Calls Rise directly, because Wake does nothing unless the statue is dormant. An enemy that was
  // awake earlier in the run is thus spawned again.
  if (_state == PlinthState::Awake) Rise().Detach();
}

void EchoesPlinthStatue::OnCreated() {
  if (_hitbox) ListenToHeroStrikes(*_hitbox, {this, &EchoesPlinthStatue::OnStruck});
  if (_stake) _stake->CutBegins.Add(this, [this](EchoesStake&) { Cut().Detach(); });
}

void EchoesPlinthStatue::OnFirstFrame() {
  // Asked only now, since a trial sets Managed while the block is being initialized. Asked sooner,
  // a managed statue could start to watch for the hero by itself.
  if (IsArmed()) WatchApproach().Detach();
}

// A statue that no trial manages only wakes if the enemies of the block use such statues.
bool EchoesPlinthStatue::IsArmed() const {
  return _wakeOnApproach && !Managed && _block &&
         DungeonFamilySpot::IsActiveFor(_block->EnemyGroup(), DungeonFamilySpotKind::Plinth);
}

void EchoesPlinthStatue::SetState(PlinthState state) {
  _state = state;
  // Before Initialize there is no key, and the state stays in this object alone.
  if (_key) plinthStates->insert_or_assign(_key, state);
  ArmStake();
}

void EchoesPlinthStatue::SetInert(bool inert) {
  _inert = inert;
  ArmStake();
}

bool EchoesPlinthStatue::CanCut() const {
  // Stricter than ArmStake: a rope that is just being cut can't be cut by someone else, but its
  // stake stays armed.
  return _state == PlinthState::Dormant && !_inert && _block && !(_stake && _stake->IsWinding());
}

void EchoesPlinthStatue::ArmStake() const {
  if (_stake) _stake->SetArmed(_state == PlinthState::Dormant && !_inert && _block);
}

void EchoesPlinthStatue::Show(PlinthState look) const {
  const bool stands = look == PlinthState::Dormant || look == PlinthState::Awake;  // until the enemy has spawned
  if (_pivot) _pivot->Object().SetActive(stands);
  ShowIf(look == PlinthState::Toppled, _rubble);
  // Only a dormant statue has a taut rope. A slain one shows neither stone nor rubble, just the
  // slack rope.
  ShowRope(look == PlinthState::Dormant);
}

void EchoesPlinthStatue::ShowRope(bool taut) const {
  ShowIf(taut, _ropeTaut);
  ShowIf(!taut, _ropeSlack);
}

void EchoesPlinthStatue::ShowMark(bool lit) const {
  const auto& material = lit ? _markLit : _markDim;
  if (!material) return;
  for (const auto& mark : _marks)
    if (mark) mark->SetMaterial(material);
}

// The stake

Task<> EchoesPlinthStatue::Cut() {
  Tweens::ShakeRotation(_stake->Tf(), {4, 0, 4}, EchoesToppleMarks::HoldSeconds, {.Swings = 12, .FadesOut = false});
  // Clears the shown progress however the coroutine ends, whether the rope is cut or the hero lets
  // go. It holds its own reference to the stake and tests it, as the stake may be gone by then.
  Finally letGo{[stake = _stake] {
    if (stake) stake->ShowProgress(0);
  }};
  // Each attempt starts from zero; time from a cut that was broken off doesn't count.
  _held = 0;
  const WindingStyle style{.Reach = EchoesToppleMarks::HoldReach,
                           .SlipKey = "Dungeon Topple Interrupted",
                           .Blows = UnbrokenWork::Blows::DontMatter};
  if (!co_await _stake->Wind(style, {this, &EchoesPlinthStatue::Hold})) co_return;

  SoundManager::PlaySfx(Tf().Position(), _crackSfx);
  ShowRope(false);
  // A managed statue keeps standing here, still Dormant, until the trial has judged the cut.
  if (Managed)
    StakeCut.RaiseLogged(*this);
  else
    Topple(true);
}

bool EchoesPlinthStatue::Hold(float seconds) {
  _held += seconds;
  _stake->ShowProgress(_held);
  return EchoesToppleMarks::HoldDone(_held);
}

// The fall

void EchoesPlinthStatue::Topple(bool dropsLoot) {
  if (_state != PlinthState::Dormant) return;
  // The state changes before the fall is played. A second call therefore does nothing, IsDown is
  // true at once, and a room that is loaded again in mid-fall shows the rubble.
  SetState(PlinthState::Toppled);
  Fall(dropsLoot).Detach();
}

// Skips Fall altogether: no damage, no loot, no sound and no Toppled event. A statue that has
// already left Dormant stays as it is.
void EchoesPlinthStatue::ShowFelled() {
  if (_state != PlinthState::Dormant) return;
  SetState(PlinthState::Toppled);
  Show(_state);
}

Task<> EchoesPlinthStatue::Fall(bool dropsLoot) {
  constexpr double DustSeconds = 0.12;  // until the dust hides that rubble replaces the stone
  ShowRope(false);
  if (_pivot) {
    const bool drops = _drop > 0 || _slide > 0;
    Tip().Detach();
    // With the default times, a statue that also drops or slides strikes after 1.3 + 0.3 - 0.25 =
    // 1.35 seconds, and one that only tips after 1.05. The limit at 0 covers a _breakEarlySeconds
    // longer than the whole fall.
    co_await Wait::Seconds(std::max(0.f, _tipSeconds + (drops ? _dropSeconds : 0) - _breakEarlySeconds), this);
  }
  Land();
  co_await Wait::Seconds(DustSeconds, this);
  Show(PlinthState::Toppled);
  // Not awaited, since the enemy's prefab may have to be loaded first and Toppled shouldn't wait
  // for that.
  if (dropsLoot) DropLoot().Detach();
  Toppled.RaiseLogged(*this);
}

Task<> EchoesPlinthStatue::Tip() {
  constexpr float FaceDown = 90;
  // Multiplied from the right, so the stone turns about its own right axis, whichever way it
  // faces.
  const Quat lying = _pivot->LocalRotation() * Quat::AngleAxis(FaceDown, Vec3::Right);
  co_await Tweens::TurnLocal(*_pivot, lying, _tipSeconds).Ease(_tipCurve);
  // The pivot may have been destroyed during the tween, so it is tested again before use.
  if (!_pivot || (_drop <= 0 && _slide <= 0)) co_return;
  // Forward is flattened, so _slide stays horizontal and _drop alone sets the height. A slide of 1
  // and a drop of 2 end 1 m ahead and 2 m lower.
  const Vec3 landing = _pivot->Position() + Normalized(Flat(Tf().Forward())) * _slide - Vec3::Up * _drop;
  Tweens::Move(*_pivot, landing, _dropSeconds).Ease(Ease::InQuad);
}

void EchoesPlinthStatue::Land() const {
  const Transform& place = _strip ? *_strip : Tf();
  // The strip's scale is its full size, and the box takes half of it. Without a strip the fall
  // hurts nobody and is only heard and seen.
  if (_strip) EchoesCrush::HitAll({_strip->Position(), _strip->Scale() / 2, _strip->Rotation()}, _weight, {});
  SoundManager::PlaySfx(place.Position(), _fallSfx);
  // Switched off first, so that switching it on starts it anew even if it was already active.
  ShowIf(false, _impact);
  ShowIf(true, _impact);
}

// Drops the loot that the statue's enemy would have dropped.
Task<> EchoesPlinthStatue::DropLoot() const {
  constexpr float Radius = 0.6f;
  if (!_enemy || !_enemy->Prefab.IsSet()) co_return;
  const Ref<const EchoesPlinthStatue> self = this;
  const auto enemy = _enemy->Prefab.Load();
  const auto model = co_await enemy.Wait();
  // The statue may have gone while the prefab loaded. Testing self first keeps the lines below
  // from touching its members in that case.
  const auto ai = self && model ? model->Get<AI>() : nullptr;
  const auto modifiers = DungeonRunModifiers::Instance;
  const float goldScale = modifiers ? modifiers->EnemyGoldScale() : 1;
  if (ai) co_await ai->DropKillLootAt(LootPosition(), Radius, Object().InScene(), goldScale);
}

Vec3 EchoesPlinthStatue::LootPosition() const {
  Bounds rubble = Bounds::Nothing();
  if (_rubble)
    for (const auto& stone : _rubble->FindAllBelow<MeshRenderer>()) rubble = rubble.With(stone->WorldBounds());
  // With no rubble to measure, the loot appears 1 m above the strip, or above the statue if it has
  // no strip. Otherwise it appears over the middle of the rubble, at the height of its highest
  // stone.
  if (rubble.IsEmpty()) return (_strip ? *_strip : Tf()).Position() + Vec3::Up;
  const Vec3 centre = rubble.Center();
  return {centre.X, rubble.Max.Y, centre.Z};
}

// The enemy

void EchoesPlinthStatue::OnStruck() {
  constexpr bool ByHero = true;
  if (_state != PlinthState::Dormant || _inert || !EchoesToppleMarks::WakesOnHit(IsArmed(), Managed, ByHero)) return;
  if (Managed)
    HeroHit.RaiseLogged(*this);
  else
    Wake();
}

Task<> EchoesPlinthStatue::WatchApproach() {
  constexpr double Interval = 0.2;
  constexpr float LevelHeight = 2;  // metres; a hero further above or below isn't near
  while (_state == PlinthState::Dormant) {
    co_await Wait::Seconds(Interval, this);
    // The hero has to come close to cut the rope, so his approach doesn't count while he is at it.
    if (!Facade::Player || (_stake && _stake->IsWinding())) continue;
    const Vec3 way = Facade::Player->Tf().Position() - Tf().Position();
    // Distance is measured on the ground and height apart from it: a hero on a gallery 3 m above
    // the statue is at distance 0, but doesn't wake it.
    if (EchoesToppleMarks::WakesAt(Length(Flat(way))) && std::abs(way.Y) < LevelHeight) Wake();
  }
}

void EchoesPlinthStatue::Wake() {
  if (_state != PlinthState::Dormant || _inert) return;
  // Stored before the enemy exists. If the room is loaded again in between, Initialize finds Awake
  // and lets the statue rise.
  SetState(PlinthState::Awake);
  Rise().Detach();
}

Task<> EchoesPlinthStatue::Rise() {
  // The enemy appears where the stone stands, so the stone's colliders go first. The stone itself
  // stays visible until OnRisen hides it.
  ReleaseStone();
  co_await RoomAwakes(*this);  // for a statue that had woken before its room was loaded again
  const auto spawner = BlockSpawn::Ready(Tf(), _block,
                                         {.Name = "[plinth statue]",
                                          .Key = _rollKey,
                                          .Enemy = _enemy,
                                          .Place = BlockSpawn::At(&Tf()),
                                          .GroundReach = 0.5f},
                                         BlockSpawn::Death::Remembered);
  if (!spawner) co_return;
  spawner->SpawnAsync();
  if (const Ref<SceneObject> enemy = co_await spawner->WhenCompleted())
    OnRisen(*enemy);
  else
    OnSlain();
}

void EchoesPlinthStatue::ReleaseStone() const {
  constexpr bool AlsoInactive = true;
  if (_pivot)
    for (const auto& collider : _pivot->Object().FindAllBelow<Collider>(AlsoInactive)) collider->SetEnabled(false);
  ShowRope(false);
}

void EchoesPlinthStatue::OnRisen(SceneObject& enemy) {
  if (_pivot) _pivot->Object().SetActive(false);
  _risen = enemy.Find<Health>();
  if (!_risen) return;
  // The Death event has already passed for such an enemy, and a handler added now would wait in
  // vain.
  if (!_risen->IsAlive()) {  // killed while it appeared
    OnSlain();
    return;
  }
  _risen->Death.Add(this, [this](const DamageTakenEventArgs&) { OnSlain(); });
  if (const auto senses = enemy.Find<TargetFinder>(); senses && Facade::Player)
    senses->SetTarget(&Facade::Player->Object());
  Woken.RaiseLogged(*this, *_risen);
}

// Called even if the spawner brings no enemy: otherwise trials would wait for its death for ever.
void EchoesPlinthStatue::OnSlain() {
  // State and look change before the event, so whoever handles Slain already finds IsDown true.
  SetState(PlinthState::Slain);
  Show(_state);
  Slain.RaiseLogged(*this);
}

// Only a statue that the hero can cut loose is a trap.
void EchoesPlinthStatue::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  if (_stake) block.Traps.push_back({.Guid = _guid.ToString(), .KeepChain = place.KeepChain, .HitsEnemies = true});
}

void EchoesPlinthStatue::Describe(Fields& f) {
  // Required because Initialize derives the key of the stored state from it.
  f("guid", _guid, Fill::Required);
  f("pivot", _pivot);
  f("rubble", _rubble);
  f("ropeTaut", _ropeTaut);
  f("ropeSlack", _ropeSlack);
  f("stake", _stake);
  f("strip", _strip);
  f("drop", _drop);
  f("slide", _slide);
  f("enemy", _enemy);
  f("wakeOnApproach", _wakeOnApproach);
  _weight.Describe(f);
  f("tipSeconds", _tipSeconds);
  f("tipCurve", _tipCurve);
  f("dropSeconds", _dropSeconds);
  f("breakEarlySeconds", _breakEarlySeconds);
  f("crackSfx", _crackSfx);
  f("fallSfx", _fallSfx);
  f("impact", _impact);
  f("marks", _marks);
  f("markLit", _markLit);
  f("markDim", _markDim);
  f("hitbox", _hitbox);
}
