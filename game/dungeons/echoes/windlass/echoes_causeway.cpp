/*
 * Raises sunken spans while the hero winds their windlasses, and sends waves of harpies at him
 * meanwhile. The rite holds the rules and the progress; the code here copies its state to spans,
 * colliders, guards and windlasses. A windlass, its span, gap and guard share one index, and
 * `_turning` carries that index from the press through each step of winding. Divers spawn on
 * perches, are held there for a moment and then jump down beside the hero.
 */
#include "game/dungeons/echoes/windlass/echoes_causeway.hpp"

#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/collider.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/echoes/echoes_winch.hpp"
#include "game/dungeons/echoes/windlass/echoes_drop.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(EchoesCauseway);

namespace {
// Gives null past the end of the list. A negative index becomes a huge size_t and gives null too.
template <class T> Ref<T> At(const std::vector<Ref<T>>& all, int index) {
  return size_t(index) < all.size() ? all[size_t(index)] : nullptr;
}
}  // namespace

LocString EchoesCauseway::TaskText() const {
  return {"Master", "Dungeon Windlass Task", Puzzle().Raised(), EchoesCausewayRite::Windlasses};
}

void EchoesCauseway::ShowTask() {
  if (HasTask()) TellHero({"Master", "Dungeon Windlass Hint", Puzzle().Raised(), EchoesCausewayRite::Windlasses});
}

void EchoesCauseway::OnCreated() {
  for (int i = 0; i < int(_windlasses.size()); ++i)
    if (const auto windlass = At(_windlasses, i))
      windlass->Pressed.Add(this, [this, i](EchoesWinch&) { OnWindlassPressed(i).Detach(); });
}

void EchoesCauseway::StartSolved() {
  RolledDungeonPuzzle::StartSolved();
  // Before the roll there are no spans arranged here to show. After it, the puzzle must be solved
  // first, since `ShowAll` reads its state.
  if (!IsRolled()) return;
  Solve();
  ShowAll();
}

void EchoesCauseway::Arrange() {
  // Must run before `ShowAll` sinks the spans, or the sunken positions would be taken as home. An
  // empty entry still gets a place, so that the indices keep matching.
  for (const auto& span : _spans) _home.push_back(span ? span->Position() : Vec3());
  ShowAll();
}

void EchoesCauseway::ShowAll() const {
  for (int i = 0; i < int(_spans.size()); ++i) {
    LiftSpan(i);
    ShowWalkable(i);
  }
  for (int i = 0; i < int(_windlasses.size()); ++i) {
    const auto windlass = At(_windlasses, i);
    if (!windlass) continue;
    windlass->ShowReal(true);
    windlass->ShowLocked(Puzzle().IsRaised(i));
    windlass->ShowProgress(Puzzle().IsRaised(i) ? 0 : Puzzle().Progress(i));
  }
  ArmWindlasses();
}

void EchoesCauseway::ArmWindlasses() const {
  for (int i = 0; i < int(_windlasses.size()); ++i)
    if (const auto windlass = At(_windlasses, i)) windlass->SetArmed(!Puzzle().IsSolved() && !Puzzle().IsRaised(i));
}

void EchoesCauseway::OnAttached() {
  // A puzzle that is already solved on attaching will have no last windlass to announce it, so it
  // is announced here.
  if (!HasTask()) Updated.RaiseLogged();
}

void EchoesCauseway::LiftSpan(int span) const {
  // Measured from home each time, not from the current position, so repeated calls don't add up.
  if (const auto body = At(_spans, span)) body->SetPosition(_home[size_t(span)] - Vec3::Up * Puzzle().SpanDepth(span));
}

// The gap and the guard are on exactly while the span's colliders are off. A half-raised span
// therefore can't be walked on.
void EchoesCauseway::ShowWalkable(int span) const {
  const bool isUp = Puzzle().IsRaised(span);
  if (const auto gap = At(_gaps, span)) gap->SetEnabled(!isUp);
  if (const auto guard = At(_guards, span)) guard->SetActive(!isUp);
  if (const auto body = At(_spans, span))
    for (const auto& collider : body->FindAllBelow<Collider>(true)) collider->SetEnabled(isUp);
}

Task<> EchoesCauseway::OnWindlassPressed(int windlass) {
  // Only one windlass turns at a time, because `Wind` and `OnRaised` find theirs through the
  // shared `_turning`.
  if (!HasTask() || _turning >= 0 || Puzzle().IsRaised(windlass)) co_return;
  _turning = windlass;
  // Resets the index however the coroutine ends. If it stayed set, every later press would be
  // ignored.
  const Finally idle{[this] { _turning = -1; }};
  co_await _windlasses[size_t(windlass)]->Wind(_winding, {this, &EchoesCauseway::Wind});
}

// Called by the windlass with the seconds wound. Returns false while the span still needs winding
// and true once it is up.
bool EchoesCauseway::Wind(float seconds) {
  const CausewayWind turned = Puzzle().Wind(_turning, seconds);
  _windlasses[size_t(_turning)]->ShowProgress(Puzzle().Progress(_turning));
  LiftSpan(_turning);
  // A negative number means that no wave is due at this progress.
  if (const int wave = Puzzle().NextWave(_turning); wave >= 0) SpawnWave(wave);
  if (turned == CausewayWind::Raised || turned == CausewayWind::Solved) OnRaised();
  return turned != CausewayWind::Winding;
}

void EchoesCauseway::OnRaised() {
  EchoesWinch& windlass = *_windlasses[size_t(_turning)];
  windlass.ShowProgress(0);
  windlass.ShowLocked(true);
  // The rite has already counted this span, so this disarms its windlass, and all of them once the
  // last span is up.
  ArmWindlasses();
  ShowWalkable(_turning);
  if (const auto span = At(_spans, _turning)) SoundManager::PlaySfx(span->Position(), _raiseSfx);
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), windlass.Tf().Position()).Detach();
  // While spans are left, the hero only hears how many are up. The last one announces the open way
  // and raises `Updated`.
  if (HasTask()) {
    TellHero({"Master", "Dungeon Windlass Raised", Puzzle().Raised(), EchoesCausewayRite::Windlasses});
    return;
  }
  TellHero("Dungeon Windlass Open");
  Updated.RaiseLogged();
}

int EchoesCauseway::AliveDivers() {
  // Dead and vanished divers are removed here, so the list shrinks whenever somebody asks for the
  // count.
  std::erase_if(_divers, [](const auto& one) { return !one || !one->Health() || !one->Health()->IsAlive(); });
  return int(_divers.size());
}

void EchoesCauseway::SpawnWave(int wave) {
  if (!_harpies || _perches.empty() || !Placed().Block || !Placed().Block->DungeonLevelStage) return;
  // Harpies that still live affect the size of the next wave. If it comes to zero, the wave passes
  // without a message.
  const int divers = EchoesCausewayRite::Divers(AliveDivers());
  if (divers == 0) return;
  TellHero("Dungeon Windlass Dive");
  for (int i = 0; i < divers; ++i) SpawnDiver(wave, i);
}

void EchoesCauseway::SpawnDiver(int wave, int diver) {
  const std::string dive = fmt::format("dive:{}:{}", wave, diver), key = fmt::format("{}:{}", Key(), dive);
  const Guid block = Placed().Block->Guid;
  // Only the first diver of a wave can be the leader, and only if `_storm` is set.
  const bool leads = diver == 0 && _storm && Puzzle().StormLeads(wave);
  // Goes on through the perches from wave to wave and wraps around. If a wave had 3 harpies and
  // there were 4 perches, diver 2 of wave 1 would take 5 % 4, perch 1.
  const size_t perch = size_t(wave * EchoesCausewayRite::HarpiesPerWave + diver) % _perches.size();
  const auto spawner = BlockSpawn::Ready(
      Tf(), Placed().Block,
      {.Name = fmt::format("[causeway {}]", dive),
       .Key = key,
       .Enemy =
           leads ? _storm : _harpies->PickEnemy(EnemySlotType::Melee, DungeonRolls::Unit(block, key, "enemy-pick")),
       .Place = BlockSpawn::At(_perches[perch]),
       .GroundReach = BlockSpawn::BesidePoint},
      BlockSpawn::Death::Remembered);
  if (!spawner) return;
  spawner->Spawned.Add(this, [this, diver](SceneObject& instance) {
    if (const auto ai = instance.Find<AI>()) Dive(ai, diver).Detach();
  });
  spawner->SpawnAsync();
}

Task<> EchoesCauseway::Dive(Ref<AI> diver, int index) {
  constexpr double FirstDelay = 0.35, Stagger = 0.25;
  // Listed before the wait, so a wave that comes meanwhile already counts this one.
  _divers.push_back(diver);
  HeldEnemy held(*diver, "echoes-causeway-dive");
  held.Lift();
  // Divers leave one after another: indices 0, 1 and 2 at 0.35, 0.6 and 0.85 s. The landing is
  // chosen after the wait, so it follows a hero who has moved.
  co_await Wait::Seconds(FirstDelay + Stagger * index, this);
  if (!held.IsAlive()) co_return;
  const Vec3 landing = EchoesDrop::LandingBesideHero(diver->Tf().Position(), index);
  co_await EchoesDrop::ComeOut(std::move(held), landing, EchoesEntrance::DropFromPerch);
}

void EchoesCauseway::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  f("windlasses", _windlasses);
  f("spans", _spans);
  f("gaps", _gaps);
  f("guards", _guards);
  f("perches", _perches);
  f("harpies", _harpies);
  f("storm", _storm);
  f("raiseSfx", _raiseSfx);
  _winding.Describe(f);
}
