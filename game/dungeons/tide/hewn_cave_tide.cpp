#include "game/dungeons/tide/hewn_cave_tide.hpp"

#include "engine/data/checker.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/blocks/pieces/unbroken_work.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_scene.hpp"
#include "game/dungeons/tide/hewn_cave_sluice_wheel.hpp"
#include "game/dungeons/water/hewn_cave_rising_spot.hpp"
#include "game/dungeons/water/hewn_cave_tide_water.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(HewnCaveTide);
DEBUG_COMMAND(&HewnCaveTide::NextWheel,
              {.Description = "Which sluice wheel of a dungeon's tide comes next, or so many <later>",
               .Options = {{"later", "0"}}});

namespace {
constexpr double HoldSeconds = 2, StepSeconds = 3, SurgeSeconds = 1.5;
constexpr float HoldBreakDistance = 2.4f;
constexpr int SurgeRisers = 2;
}  // namespace

HewnCaveTidePuzzle HewnCaveTide::Roll(const Guid& block, std::string_view key, int floor) const {
  return HewnCaveTidePuzzle::Roll(block, key, floor);
}

void HewnCaveTide::Arrange() {
  TakeWater();
  for (int i = 0; const auto& wheel : _wheels) {
    const bool isThere = i < Puzzle().Wheels();
    wheel->Object().SetActive(isThere);
    if (isThere) wheel->Bind(*this, i, Puzzle().Prongs()[size_t(i)], Puzzle().IsTurned(i));
    ++i;
  }
  PlaceSurfaces();
  ShowLevel();
}

void HewnCaveTide::TakeWater() {
  if (const auto scene = Placed().Scene)
    if (const auto water = scene->FindInWaterScene<HewnCaveTideWater>()) {
      _surfaces = water->Surfaces();
      _levels3 = water->Levels3();
      _levels4 = water->Levels4();
    }
  if (_surfaces) _surfacesTop = _surfaces->LocalPosition().Y;
}

float HewnCaveTide::SurfacesY() const { return _surfacesTop + Puzzle().Level() - HewnCaveTidePuzzle::TopLevel; }

void HewnCaveTide::PlaceSurfaces() {
  if (!_surfaces) return;
  Tweens::KillAll(_surfaces.Get());
  const Vec3 place = _surfaces->LocalPosition();
  _surfaces->SetLocalPosition({place.X, SurfacesY(), place.Z});
}

void HewnCaveTide::ShowLevel() {
  const Levels& levels = Puzzle().Wheels() == 4 ? _levels4 : _levels3;
  const size_t progress = size_t(Puzzle().Progress());
  const Ref<SceneObject> now = progress < levels.size() ? levels[progress] : nullptr;
  for (const auto* all : {&_levels3, &_levels4})
    for (const auto& level : *all)
      if (level) level->SetActive(level == now);
}

bool HewnCaveTide::CanTurn(int wheel) const {
  return HasTask() && !_isHolding && !_isMoving && wheel >= 0 && wheel < Puzzle().Wheels() && !Puzzle().IsTurned(wheel);
}

Task<> HewnCaveTide::Hold(int index) {
  if (!CanTurn(index)) co_return;
  const Ref<HewnCaveSluiceWheel> wheel = _wheels[size_t(index)];
  _isHolding = true;
  const Finally done{[&] {
    _isHolding = false;
    if (wheel) wheel->ShowProgress(0);
  }};
  SoundManager::PlaySfx(wheel->Tf().Position(), _wheelSfx);
  const UnbrokenWork work(*wheel, HoldBreakDistance, UnbrokenWork::Blows::DontMatter);
  for (double held = 0; held < HoldSeconds;) {
    co_await Wait::NextFrame(this);
    held += Time::Delta();
    if (!work.KeepsOn()) {
      wheel->Show(false, true);
      TellHero("Dungeon Tide Interrupted");
      co_return;
    }
    wheel->ShowProgress(float(held / HoldSeconds));
    wheel->Spin(float(held / HoldSeconds));
  }
  Apply(Puzzle().Turn(index), *wheel);
}

void HewnCaveTide::Apply(TideTurn turn, HewnCaveSluiceWheel& wheel) {
  for (int i = 0; i < Puzzle().Wheels(); ++i) _wheels[size_t(i)]->Show(Puzzle().IsTurned(i), true);
  if (turn == TideTurn::Surge)
    Surge(wheel);
  else if (turn != TideTurn::Ignored)
    Drain(wheel);
}

void HewnCaveTide::Drain(HewnCaveSluiceWheel& wheel) {
  SoundManager::PlaySfx(Tf().Position(), _drainSfx);
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), wheel.Tf().Position()).Detach();
  const bool isOpen = Puzzle().IsSolved();
  TellHero(isOpen ? LocString("Master", "Dungeon Tide Open") : Progress("Dungeon Tide Lowered"));
  MoveAsync(StepSeconds, isOpen).Detach();
}

void HewnCaveTide::Surge(HewnCaveSluiceWheel& wheel) {
  constexpr double splashSeconds = 4;
  SoundManager::PlaySfx(Tf().Position(), _surgeSfx);
  if (_surfaces) Effects::Play(_surgeFx, {wheel.Tf().Position(), {}}, splashSeconds);
  TellHero("Dungeon Tide Surge");
  MoveAsync(SurgeSeconds, false).Detach();
  if (!_surge.empty()) _surge[_surges++ % _surge.size()]->RiseNow(SurgeRisers);
}

// ShowLevel also switches the zones in which deep water kills. While the water moves, they are those of the higher
// level.
Task<> HewnCaveTide::MoveAsync(double seconds, bool opens) {
  _isMoving = true;
  const Finally done{[&] { _isMoving = false; }};
  if (_surfaces) {
    const Vec3 place = _surfaces->LocalPosition();
    if (place.Y < SurfacesY()) ShowLevel();
    co_await Tweens::MoveLocal(*_surfaces, {place.X, SurfacesY(), place.Z}, seconds).Ease(Ease::InOutSine).TieTo(this);
  }
  if (!Alive()) co_return;
  PlaceSurfaces();
  ShowLevel();
  if (opens) Updated.RaiseLogged();
}

std::string HewnCaveTide::NextWheel(int later) const {
  const auto& prongs = Puzzle().Prongs();
  const auto next = std::ranges::find(prongs, Puzzle().Progress() + 1 + later);
  return next == prongs.end() ? "" : _wheels[size_t(next - prongs.begin())]->Object().Name;
}

void HewnCaveTide::Validate(Checker& check) const {
  constexpr int deepest = 8;
  check.Expect(int(_wheels.size()) >= HewnCaveTidePuzzle::WheelsFor(deepest), "needs four wheels for its lower floors");
}

void HewnCaveTide::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  f("wheels", _wheels, Fill::Child);
  f("surfaces", _surfaces);
  f("levels3", _levels3);
  f("levels4", _levels4);
  f("surge", _surge);
  f("surgeFx", _surgeFx);
  f("wheelSfx", _wheelSfx);
  f("drainSfx", _drainSfx);
  f("surgeSfx", _surgeSfx);
}
