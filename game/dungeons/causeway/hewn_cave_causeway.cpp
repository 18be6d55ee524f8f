/*
 * Runs a puzzle in which the hero brings blocks along a lane to fill a row of bays. The puzzle
 * object holds which blocks are used and in what order; Arrange makes the scene match it. OnFrame
 * then watches the unused blocks: one that has fallen goes back to a free start, one at the open
 * bay is sunk by a task. While that task runs, `_sinking` stops further checks. When the last bay
 * is filled, the relief appears and Updated is raised.
 */
#include "game/dungeons/causeway/hewn_cave_causeway.hpp"

#include "engine/data/checker.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/causeway/hewn_cave_causeway_bay.hpp"
#include "game/dungeons/water/hewn_cave_rising_spot.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"
#include "game/world/pulling/movable_crate_intractable.hpp"

REGISTER_TYPE(HewnCaveCauseway);
DEBUG_COMMAND(&HewnCaveCauseway::NextBlock, {.Description = "Which block of a dungeon's causeway the hero can bring"});
DEBUG_COMMAND(&HewnCaveCauseway::DebugBring, {.Description = "Put that block before the open bay"});

namespace {
constexpr double SplashSeconds = 4;

// Returns the rotation of the seat, or the opposite one if the block has arrived backwards.
Quat Square(Quat current, Quat seat) {
  // Slightly below zero, so a block lying square across the lane (dot 0) takes the seat's own
  // rotation; one that is turned round (dot -1) takes the opposite one.
  constexpr float backwards = -0.1f;
  const Vec3 ahead = Inverse(seat) * current * Vec3::Forward;
  return Dot(Vec3::Forward, ahead) < backwards ? seat * Quat::AngleAxis(180, Vec3::Up) : seat;
}
}  // namespace

HewnCaveCausewayPuzzle HewnCaveCauseway::Roll(const Guid& block, std::string_view key, int floor) const {
  return HewnCaveCausewayPuzzle::Roll(block, key, floor);
}

void HewnCaveCauseway::StartSolved() {
  RolledDungeonPuzzle::StartSolved();
  if (!IsRolled()) return;
  // Solve changes the puzzle first; Arrange then shows the result without any tweens.
  Solve();
  Arrange();
}

void HewnCaveCauseway::Arrange() {
  if (_farBankGuards) _farBankGuards->SetActive(CurrentStage::Floor() >= _farBankGuardsFromFloor);
  // Must come before Seat, which looks blocks up in `_blocks` and moves them away from the starts
  // recorded here.
  ShowBlocks();
  for (int i = 0; const auto& bay : _bays) bay->Show(i++ < Puzzle().Filled());
  // The position in the order is the bay: an order of 2, 0 puts block 2 in bay 0 and block 0 in
  // bay 1.
  for (int bay = 0; int block : Puzzle().Order()) Seat(block, bay++);
  if (_relief) _relief->SetActive(Puzzle().IsSolved());
}

void HewnCaveCauseway::ShowBlocks() {
  const bool isHard = Puzzle().Hard();
  _blocks = isHard ? _hardBlocks : _easyBlocks;
  for (const auto& block : isHard ? _easyBlocks : _hardBlocks) block->Object().SetActive(false);
  _starts.clear();
  for (int i = 0; const auto& block : _blocks) {
    block->Object().SetActive(std::ranges::count(Puzzle().Spots(), i++) > 0);
    // Recorded for blocks that are switched off, too, so that a block and its start share an
    // index.
    _starts.push_back({block->Tf().Position(), block->Tf().Rotation()});
  }
}

void HewnCaveCauseway::Seat(int index, int bay) {
  MovableCrateIntractable& block = *_blocks[size_t(index)];
  const Transform& seat = _bays[size_t(bay)]->Seat();
  block.LieForGood();
  // The same pose in which Sink leaves a block.
  block.Tf().SetPose(seat.Position() - Vec3::Up * _sinkDepth, Square(block.Tf().Rotation(), seat.Rotation()));
}

void HewnCaveCauseway::OnFrame() {
  if (!IsAttached() || !HasTask() || _sinking) return;
  for (int i = 0; i < int(_blocks.size()); ++i) {
    const MovableCrateIntractable& block = *_blocks[size_t(i)];
    if (!block.Running() || Puzzle().IsUsed(i)) continue;
    if (IsLost(block.Tf())) {
      Restart(i);
    } else if (IsAtOpenBay(block.Tf())) {
      Sink(i).Detach();
      // Only one block can sink at a time, and the open bay changes with it.
      return;
    }
  }
}

bool HewnCaveCauseway::IsLost(const Transform& block) const {
  // `_lostBelow` is added, so it has to be negative to mean a depth: with the lane at 10 and a
  // value of -3, a block is lost under 7.
  return block.Position().Y < _lane->Position().Y + _lostBelow;
}

bool HewnCaveCauseway::IsAtOpenBay(const Transform& block) const {
  // In the lane's space X runs across and Z along it, so the test holds however the room is
  // turned. The block counts from `_tipBefore` ahead of the open edge to one cell past it.
  const Vec3 place = _lane->ToLocal(block.Position());
  return std::abs(place.X) <= _laneHalfWidth && place.Z >= OpenEdge() - _tipBefore &&
         place.Z <= OpenEdge() + HewnCaveCausewayPuzzle::Cell;
}

void HewnCaveCauseway::Restart(int index) {
  constexpr float underSurface = 0.3f;
  MovableCrateIntractable& block = *_blocks[size_t(index)];
  const Vec3 place = block.Tf().Position();
  block.ShakeOff();
  Effects::Play(_splash, {{place.X, _lane->Position().Y - underSurface, place.Z}, {}}, SplashSeconds);
  // Without this the block would carry the speed of its fall to its start.
  block.Body().SetVelocity({});
  block.Body().SetAngularVelocity({});
  const Pose& start = FreeStart(index);
  block.Tf().SetPose(start.Position, start.Rotation);
}

// Returns the block's own start or, if the hero or another block is there, the nearest free one: nobody could move two
// stacked blocks.
const Pose& HewnCaveCauseway::FreeStart(int index) const {
  const auto isTakenBy = [](const Component& other, const Pose& start) {
    constexpr float room = 2;
    return Length(Flat(other.Tf().Position() - start.Position)) < room;
  };
  const auto isTaken = [&](const Pose& start) {
    return (Facade::Player && isTakenBy(*Facade::Player, start)) ||
           std::ranges::any_of(_blocks, [&](const auto& other) {
             return other != _blocks[size_t(index)] && other->Running() && isTakenBy(*other, start);
           });
  };
  // A taken start costs 1000 extra. If the block's own is taken (0 + 1000) and one 6 m away is
  // free (6), the latter wins; if all are taken, its own wins again with 1000 against 1006.
  return *std::ranges::min_element(_starts, {}, [&](const Pose& start) {
    constexpr float last = 1000;
    return Distance(start.Position, _starts[size_t(index)].Position) + (isTaken(start) ? last : 0);
  });
}

Task<> HewnCaveCauseway::Sink(int index) {
  _sinking = true;
  // Frees OnFrame again however the task ends, be it early or after the tweens.
  Finally done{[&] { _sinking = false; }};
  // Filled() is the index of the open bay only until the puzzle takes the block, so the bay is
  // picked first.
  const Ref<HewnCaveCausewayBay> bay = _bays[size_t(Puzzle().Filled())];
  if (!Puzzle().Sink(index)) co_return;

  const Ref<MovableCrateIntractable> block = _blocks[size_t(index)];
  const Vec3 seat = bay->Seat().Position();
  block->LieForGood();
  const Quat squared = Square(block->Tf().Rotation(), bay->Seat().Rotation());
  co_await Sequence(block.Get())
      .Append(Tweens::Move(block->Tf(), seat, _alignSeconds).Ease(Ease::OutQuad))
      .Join(Tweens::Turn(block->Tf(), squared, _alignSeconds));
  // The block may have gone during the first tween. The bay is still completed below, because the
  // puzzle already counts it as filled.
  if (block) co_await Tweens::Move(block->Tf(), seat - Vec3::Up * _sinkDepth, _sinkSeconds).Ease(Ease::InQuad);
  if (Alive()) OnSunk(*bay);
}

void HewnCaveCauseway::OnSunk(HewnCaveCausewayBay& bay) {
  constexpr float underSeat = 0.2f;
  const Vec3 seat = bay.Seat().Position();
  Effects::Play(_splash, {seat - Vec3::Up * underSeat, {}}, SplashSeconds);
  SoundManager::PlaySfx(seat, _sinkSfx);
  bay.Show(true);
  CallRiser();
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), Tf().Position()).Detach();
  const bool isOpen = Puzzle().IsSolved();
  if (isOpen && _relief) _relief->SetActive(true);
  TellHero(isOpen ? LocString("Master", "Dungeon Causeway Open") : Progress("Dungeon Causeway Set"));
  if (isOpen) Updated.RaiseLogged();
}

void HewnCaveCauseway::CallRiser() {
  // The risers take turns: with three of them, the fourth splash calls the first again.
  if (!_risers.empty()) _risers[_splashes++ % _risers.size()]->RiseNow(1);
}

std::string HewnCaveCauseway::NextBlock() const {
  // Solves from the present state; the front of the result is the next block to bring. There is
  // none if no solution exists or nothing is left to do.
  const auto order = Puzzle().Solve();
  return order && !order->empty() ? _blocks[size_t(order->front())]->Object().Name : "";
}

bool HewnCaveCauseway::DebugBring() {
  const auto order = Puzzle().Solve();
  if (_sinking || !order || order->empty()) return false;
  // Half of `_tipBefore` ahead of the edge lies within the range of IsAtOpenBay, so OnFrame can
  // sink the block as if the hero had brought it.
  _blocks[size_t(order->front())]->Tf().SetPosition(_lane->ToWorld({0, 0, OpenEdge() - _tipBefore / 2}));
  return true;
}

void HewnCaveCauseway::Validate(Checker& check) const {
  // Puzzle indices are used directly on these lists, so a shorter list would be read past its end.
  const auto needed = [](bool isHard) { return HewnCaveCausewayPuzzle::SpotsFor(isHard).size(); };
  check.Expect(_bays.size() == HewnCaveCausewayPuzzle::Bays, "needs three bays");
  check.Expect(_easyBlocks.size() == needed(false) && _hardBlocks.size() == needed(true),
               "needs a block for each of its spots");
}

void HewnCaveCauseway::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  // Required because the lane is used without a null check, unlike the relief and the far bank's
  // guards, which may be absent.
  f("lane", _lane, Fill::Required);
  f("bays", _bays, Fill::Child);
  f("easyBlocks", _easyBlocks);
  f("hardBlocks", _hardBlocks);
  f("risers", _risers);
  f("farBankGuards", _farBankGuards);
  f("farBankGuardsFromFloor", _farBankGuardsFromFloor);
  f("laneHalfWidth", _laneHalfWidth);
  f("tipBefore", _tipBefore);
  f("sinkDepth", _sinkDepth);
  f("lostBelow", _lostBelow);
  f("alignSeconds", _alignSeconds);
  f("sinkSeconds", _sinkSeconds);
  f("splash", _splash);
  f("sinkSfx", _sinkSfx);
  f("relief", _relief);
}
