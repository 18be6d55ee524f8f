/*
 * Turns the hero's position into presses on the plate rules and shows what they answer. Each
 * frame, once the room is awake, OnFrame looks for the plate under the hero, and StandOn passes on
 * only a change of plate. Step lets the rules judge the press, then lights plates, starts the fire
 * or raises Updated. Arrange has to run first, as it stores the resting places that Sink returns
 * the slabs to. The flashing of the clues is worked out from the time since _flashStart.
 */
#include "game/dungeons/puzzles/dungeon_plate_puzzle.hpp"

#include "engine/scene/clone.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/player/player.hpp"
#include "game/quests/scripts/damage_trigger.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(DungeonPlatePuzzle);
DEBUG_COMMAND(&DungeonPlatePuzzle::DebugPress,
              {.Description = "Step on a plate of a dungeon's plate room", .Options = {{"plate"}}});
DEBUG_COMMAND(&DungeonPlatePuzzle::NextPlate, {.Description = "Which plate of a plate room comes next"});

namespace {
// Shrinks a plate's place to a tenth for the small picture. Z is measured from plate 4, so a plate
// 2 units beyond it in Z lies 0.2 from the picture's origin.
Vec3 PlaceInPicture(int plate) {
  constexpr int MiddlePlate = 4;
  constexpr float Scale = 0.1f;
  return Vec3(PlatePuzzle::PlateX(plate), 0, PlatePuzzle::PlateZ(plate) - PlatePuzzle::PlateZ(MiddlePlate)) * Scale;
}
}  // namespace

PlatePuzzle DungeonPlatePuzzle::Roll(const Guid& block, std::string_view key, int floor) const {
  return PlatePuzzle::Roll(block, key, floor);
}

void DungeonPlatePuzzle::Arrange() {
  // Taken before any slab can sink, otherwise the pressed height would become the resting one.
  for (Plate& plate : _plates) plate.Rest = plate.Slab->LocalPosition();
  // Starting below zero leaves out the first clues, so the middle ones are used. With 7 clues and
  // 5 steps, FirstClue is 1, step runs from -1 to 5, and clues 1 to 5 are shown.
  for (int step = -FirstClue(); const Clue& clue : _clues) {
    const bool isShown = step >= 0 && step < Puzzle().Needed();
    clue.Root->SetActive(isShown);
    if (isShown) clue.Sign->SetLocalPosition(PlaceInPicture(Puzzle().Sequence()[size_t(step)]));
    ++step;
  }
  for (const Spout& spout : _spouts) spout.Fireball->Object().SetActive(false);
  ShowLitPlates();
}

void DungeonPlatePuzzle::ShowLitPlates() const {
  for (int i = 0; const Plate& plate : _plates) plate.Lit->SetActive(Puzzle().IsPlateDone(i++));
}

void DungeonPlatePuzzle::ShowTask() {
  _flashStart = Time::Now();
  RolledDungeonPuzzle::ShowTask();
}

void DungeonPlatePuzzle::OnFrame() {
  // The room attaches only after SetUp, so past this line the rules exist.
  if (!IsAttached()) return;
  ShowLitClues();
  StandOn(PlateUnderHero());
}

// Returns the step whose clue flashes now, or -1. The clues of the remaining steps flash one after the other, then
// pause. Those of done steps stay lit.
int DungeonPlatePuzzle::FlashingStep() const {
  const int remaining = Puzzle().Needed() - Puzzle().Done();
  if (remaining <= 0) return -1;
  const double cycle = _flashStep * float(remaining) + _flashPause;
  // With the default times and 3 steps left, a cycle lasts 0.8 * 3 + 2.4 = 4.8 seconds. At 1.7
  // seconds ahead is 2, the last remaining step; from 2.4 seconds on it is 3 or more, which is the
  // pause.
  const int ahead = int(std::fmod(Time::Now() - _flashStart, cycle) / _flashStep);
  return ahead < remaining ? Puzzle().Done() + ahead : -1;
}

void DungeonPlatePuzzle::ShowLitClues() const {
  const int flashing = FlashingStep();
  for (int step = -FirstClue(); const Clue& clue : _clues) {
    const bool isStep = step >= 0 && step < Puzzle().Needed();
    clue.Light->SetActive(isStep && (Puzzle().IsStepDone(step) || step == flashing));
    ++step;
  }
}

Vec3 DungeonPlatePuzzle::PlateWorld(int plate) const {
  return Tf().ToWorld({PlatePuzzle::PlateX(plate), 0, PlatePuzzle::PlateZ(plate)});
}

int DungeonPlatePuzzle::PlateUnder(Vec3 position) const {
  constexpr float Reach = 1.5f;  // above and below the floor
  // Compared in the puzzle's own space, so the plates' squares turn with the room. Edges count as
  // inside, and where squares meet the lowest index wins.
  const Vec3 place = Tf().ToLocal(position);
  if (std::abs(place.Y) > Reach) return -1;
  for (int i = 0; i < int(_plates.size()); ++i)
    if (std::abs(place.X - PlatePuzzle::PlateX(i)) <= _plateHalfSize &&
        std::abs(place.Z - PlatePuzzle::PlateZ(i)) <= _plateHalfSize)
      return i;
  return -1;
}

int DungeonPlatePuzzle::PlateUnderHero() const {
  // A hero with less than 1 health stands on no plate, so the slab rises and a later return counts
  // as a new step.
  const bool isThere = Facade::Player && Facade::Player->Health()->Value() >= 1;
  return isThere ? PlateUnder(Facade::Player->Tf().Position()) : -1;
}

void DungeonPlatePuzzle::StandOn(int plate) {
  // Without this check, a hero who stands still would press the plate again every frame.
  if (plate == _standing) return;
  // The exchange stores the new plate and yields the old one, which rises. Either may be -1, which
  // Sink ignores.
  Sink(std::exchange(_standing, plate), false);
  Sink(plate, true);
  if (plate >= 0) Step(plate);
}

void DungeonPlatePuzzle::Sink(int plate, bool isPressed) const {
  if (plate < 0) return;
  const Plate& sinking = _plates[size_t(plate)];
  // Set from Rest, not from the current height, so repeated presses don't add up.
  sinking.Slab->SetLocalPosition(isPressed ? sinking.Rest - Vec3::Up * _pressDepth : sinking.Rest);
}

void DungeonPlatePuzzle::Step(int plate) {
  const PlatePress press = Puzzle().Press(plate);
  if (press == PlatePress::Ignored) return;
  WakeRisen();
  ShowLitPlates();
  if (press == PlatePress::Wrong) {
    TellHero("Dungeon Plates Wrong");
    // A wrong step during a volley has already counted in the rules; it just starts no second
    // volley, which would move the same fireballs.
    if (!_firing) Fire(plate).Detach();
    return;
  }
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), PlateWorld(plate)).Detach();
  if (press == PlatePress::Solved) Updated.RaiseLogged();
}

Task<> DungeonPlatePuzzle::Fire(int plate) {
  constexpr float ChestHeight = 0.8f;
  _firing = true;
  // Clears the flag however the coroutine ends; if it stayed set, the spouts would never fire
  // again.
  Finally calm{[&] { _firing = false; }};
  for (const Spout& spout : _spouts) SoundManager::PlaySfx(spout.Mouth->Position(), _warnSfx);
  co_await Wait::Seconds(_warnDelay, this);

  // The fire goes to the pressed plate, not to wherever the hero is by then. With the defaults he
  // has 0.8 + 0.45 = 1.25 seconds before the blast.
  const Vec3 target = PlateWorld(plate);
  for (const Spout& spout : _spouts) {
    spout.Fireball->SetPosition(spout.Mouth->Position());
    spout.Fireball->Object().SetActive(true);
    // Not awaited, so all fireballs fly at once; the wait below lasts as long as their flight.
    Tweens::Move(*spout.Fireball, target + Vec3::Up * ChestHeight, _flightTime);
    SoundManager::PlaySfx(spout.Mouth->Position(), _fireSfx);
  }
  co_await Wait::Seconds(_flightTime, this);
  for (const Spout& spout : _spouts) spout.Fireball->Object().SetActive(false);
  SceneObject& blast = Clone(_explosion->Root(), Place::At(target, Quat(), &Tf()));
  blast.Find<DamageTrigger>()->CustomDamageData.Add(DamageCause{&blast});  // the blast has a DungeonTrapMarker
}

bool DungeonPlatePuzzle::DebugPress(int plate) {
  if (!IsAttached() || plate < 0 || size_t(plate) >= _plates.size()) return false;
  // Skips StandOn, so the slab doesn't sink and _standing keeps its value. The result is true even
  // if the rules ignore the press.
  Step(plate);
  return true;
}

// Done is also the index of the next step. HasTask keeps it from being used before the setup or
// once the sequence is finished.
int DungeonPlatePuzzle::NextPlate() const { return HasTask() ? Puzzle().Sequence()[size_t(Puzzle().Done())] : -1; }

void DungeonPlatePuzzle::Plate::Describe(Fields& f) {
  f("slab", Slab, Fill::Required);
  f("lit", Lit, Fill::Required);
}

void DungeonPlatePuzzle::Clue::Describe(Fields& f) {
  f("root", Root, Fill::Required);
  f("light", Light, Fill::Required);
  f("sign", Sign, Fill::Required);
}

void DungeonPlatePuzzle::Spout::Describe(Fields& f) {
  f("mouth", Mouth, Fill::Required);
  f("fireball", Fireball, Fill::Required);
}

void DungeonPlatePuzzle::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  f("plates", _plates);
  f("clues", _clues);
  f("spouts", _spouts);
  f("plateHalfSize", _plateHalfSize);
  f("pressDepth", _pressDepth);
  f("flashStep", _flashStep);
  f("flashPause", _flashPause);
  f("warnDelay", _warnDelay);
  f("flightTime", _flightTime);
  f("explosion", _explosion, Fill::Required);
  f("warnSfx", _warnSfx);
  f("fireSfx", _fireSfx);
}
