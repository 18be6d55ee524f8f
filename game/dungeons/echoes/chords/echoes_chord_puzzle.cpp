/*
 * Runs a puzzle in which gongs are struck in the order of a song. A loop started on attachment
 * sings while the puzzle is awake, unanswered and within the hero's hearing; a strike stops the
 * song, goes to the chord's rules and branches by their verdict. Note numbers index both the gongs
 * and, if there are several, the masks. The song version ties the coroutines together: whoever
 * raises it makes earlier songs and flashes give up.
 */
#include "game/dungeons/echoes/chords/echoes_chord_puzzle.hpp"

#include "engine/data/checker.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/character_controller.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/chests/dungeon_chest_spawner.hpp"
#include "game/dungeons/echoes/chords/echoes_gong.hpp"
#include "game/dungeons/echoes/chords/echoes_singing_mask.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(EchoesChordPuzzle);
DEBUG_COMMAND(&EchoesChordPuzzle::DebugStrike,
              {.Description = "Strike a gong of a dungeon's song", .Options = {{"gong"}}});
DEBUG_COMMAND(&EchoesChordPuzzle::NextGong, {.Description = "Which gong of a dungeon's song comes next"});

EchoesChord EchoesChordPuzzle::Roll(const Guid& block, std::string_view key, int floor) const {
  return _shrine ? EchoesChord::RollShrine(block, key) : EchoesChord::RollHall(block, key, floor);
}

void EchoesChordPuzzle::OnCreated() {
  EchoesTrial::OnCreated();
  // The init-capture gives each handler its own index, so the order of the gongs in the list
  // decides which note each one stands for.
  for (int i = 0; const auto& gong : _gongs) gong->Struck.Add(this, [this, i = i++](EchoesGong&) { OnStruck(i); });
}

void EchoesChordPuzzle::OnAttached() {
  // An emptied chest proves that the puzzle was solved before. Solve comes first, because Arrange
  // shows whatever state the puzzle is in.
  if (_chest && _chest->IsEmptied()) {
    Solve();
    Arrange();
  } else if (const auto chest = _chest ? _chest->Chest() : nullptr) {
    chest->InteractionValidators().Add(this);
  }
  SingUntilSolved().Detach();
}

void EchoesChordPuzzle::OnWoken() {
  constexpr double FirstSongDelay = 0.6;
  _nextSong = Time::Now() + FirstSongDelay;
}

Task<GatesValidationState> EchoesChordPuzzle::Validate(Ref<PlayerInteractor> interactor) {
  // Trying the locked chest counts as finding the puzzle, so it wakes as if a gong had been
  // struck.
  Wake();
  return EchoesTrial::Validate(interactor);
}

LocString EchoesChordPuzzle::TaskText() const {
  if (_shrine) return {"Master", "Dungeon Shrine Task"};
  const Name key = Puzzle().Reversed() ? Name("Dungeon Chord Task Reversed") : Name("Dungeon Chord Task");
  return {"Master", key, Puzzle().Done(), Puzzle().Needed()};
}

void EchoesChordPuzzle::ShowTask() {
  if (!HasTask()) return;
  const Name key = Puzzle().Reversed() ? Name("Dungeon Chord Hint Reversed") : Name("Dungeon Chord Hint");
  Say(_shrine ? Name("Dungeon Shrine Hint") : key);
}

void EchoesChordPuzzle::Say(Name key) const {  // texts that show no progress ignore the numbers
  TellHero({"Master", key, Puzzle().Done(), Puzzle().Needed()});
}

bool EchoesChordPuzzle::HeroHears() const {
  constexpr float Reach = 25;
  const auto hero = Facade::Player;
  if (!hero || !hero->Health()->IsAlive()) return false;
  const Vec3 place = hero->Tf().Position();
  return _hearing ? _hearing->WorldBounds().Contains(place) : Distance(place, Tf().Position()) < Reach;
}

// The masks are silent while the hero answers.
Task<> EchoesChordPuzzle::SingUntilSolved() {
  while (HasTask()) {
    co_await Wait::NextFrame(this);
    // Once a strike counts, Done is above 0 and no new song starts.
    if (IsAwake() && Puzzle().Done() == 0 && Time::Now() >= _nextSong && HeroHears()) co_await Sing();
  }
}

Task<> EchoesChordPuzzle::Sing() {
  // Suppose this song is number 5. A strike calls StopSong, which makes the version 6 and darkens
  // everything; after its wait this coroutine finds 5 and 6 unequal and leaves without touching
  // the lights again.
  const int song = ++_songVersion;
  const bool singsAlone = _masks.size() == 1;
  // A lone mask stays lit for the whole song, because MaskOf returns null for it and ShowNote
  // passes it by.
  if (singsAlone) _masks.front()->Show(true);
  for (int note : std::vector(Puzzle().Song())) {
    ShowNote(note, true);
    SoundManager::PlaySfx(_gongs[size_t(note)]->Tf().Position(), _gongs[size_t(note)]->Note());
    co_await Wait::Seconds(_noteSeconds, this);
    if (song != _songVersion) co_return;
    ShowNote(note, false);
    co_await Wait::Seconds(_notePause, this);
    if (song != _songVersion) co_return;
  }
  StopSong();
  _nextSong = Time::Now() + _songPause;
}

void EchoesChordPuzzle::StopSong() {
  ++_songVersion;
  ShowMasks(false);
  for (const auto& gong : _gongs) gong->ShowLit(false);
}

void EchoesChordPuzzle::ShowNote(int note, bool lit) const {
  if (const auto mask = MaskOf(note)) mask->Show(lit);
  _gongs[size_t(note)]->ShowLit(lit);
}

void EchoesChordPuzzle::ShowMasks(bool lit) const {
  for (const auto& mask : _masks) mask->Show(lit);
}

void EchoesChordPuzzle::ShowSolved(bool solved) const {
  ShowMasks(solved);
  for (const auto& gong : _gongs) {
    gong->SetArmed(!solved);
    gong->ShowLit(solved);
  }
  for (const auto& seal : _seals) seal->SetActive(!solved);
}

void EchoesChordPuzzle::OnStruck(int gong) {
  if (!HasTask()) return;
  Wake();
  StopSong();
  // The gong already glowed when it rang, but StopSong has just switched all gongs off, so it must
  // flash again afterwards.
  _gongs[size_t(gong)]->Flash();
  switch (Puzzle().Strike(gong)) {
    case ChordStrike::Ignored: break;
    case ChordStrike::Correct: OnCorrect(gong); break;
    case ChordStrike::Wrong: OnWrong(); break;
    case ChordStrike::Solved: OnSolved(); break;
  }
}

void EchoesChordPuzzle::OnCorrect(int gong) {
  SoundManager::PlaySfx(_gongs[size_t(gong)]->Tf().Position(), _correctSfx);
  if (const auto mask = MaskOf(gong)) FlashMask(mask).Detach();
  _nextSong = Time::Now() + _songPause;
  Updated.RaiseLogged();
}

Ref<EchoesSingingMask> EchoesChordPuzzle::MaskOf(int note) const {
  // With three masks, notes 0 to 2 have a mask and note 3 has none; with one mask, no note has.
  return _masks.size() > 1 && size_t(note) < _masks.size() ? _masks[size_t(note)] : nullptr;
}

Task<> EchoesChordPuzzle::FlashMask(Ref<EchoesSingingMask> mask) {
  constexpr double FlashSeconds = 0.6;
  const int song = _songVersion;
  mask->Show(true);
  co_await Wait::Seconds(FlashSeconds, this);
  // Without the version check, an old flash could darken a mask that a newer song or strike has
  // lit.
  if (song == _songVersion && HasTask()) mask->Show(false);
}

void EchoesChordPuzzle::OnWrong() {
  constexpr double SongDelay = 1.8;
  SoundManager::PlaySfx(Tf().Position(), _wrongSfx);
  Say(_shrine ? Name("Dungeon Shrine Wrong") : Name("Dungeon Chord Wrong"));
  if (!_shrine) Gust().Detach();
  // A negative wave means that no enemies come for this mistake.
  if (const int wave = Puzzle().PortalWave(); wave >= 0) SpawnWave("chord", "chord-wave", wave);
  _nextSong = Time::Now() + SongDelay;
  Updated.RaiseLogged();
}

Task<> EchoesChordPuzzle::Gust() {
  for (const auto& breath : _breath) breath->Play();
  SoundManager::PlaySfx(Tf().Position(), _gustSfx);
  const auto hero = Facade::Player;
  if (!hero || !_gustArea || !_gustDirection) co_return;
  if (!_gustArea->WorldBounds().Contains(hero->Tf().Position())) co_return;

  // By default 2 m in 0.5 s gives 4 m/s, so a frame of 0.02 s moves the hero 0.08 m.
  const Vec3 velocity = Normalized(Flat(_gustDirection->Forward())) * (_gustPush / _gustSeconds);
  for (float blown = 0; blown < _gustSeconds; blown += float(Time::Delta())) {
    co_await Wait::NextFrame(this);
    // Checked anew after each frame, since the hero may be gone or his mover stopped while this
    // waited.
    if (!hero || !hero->Mover().Mover().Running()) co_return;
    hero->Mover().Mover().Move(velocity * float(Time::Delta()));
  }
}

void EchoesChordPuzzle::OnSolved() {
  SoundManager::PlaySfx(Tf().Position(), _solvedSfx);
  // Lighting the gongs here raises their glow versions, so the flash begun in OnStruck can't
  // switch the last gong off again.
  ShowSolved(true);
  Say(_shrine ? Name("Dungeon Shrine Open") : Name("Dungeon Chord Open"));
  Updated.RaiseLogged();
}

bool EchoesChordPuzzle::DebugStrike(int gong) {
  if (!IsAttached() || gong < 0 || size_t(gong) >= _gongs.size()) return false;
  // Bypasses the gong's Strike, and with it the armed check and the pause between strikes.
  _gongs[size_t(gong)]->Ring(true);
  OnStruck(gong);
  return true;
}

// With two strikes done this is Answer()[2], the third gong.
int EchoesChordPuzzle::NextGong() const { return HasTask() ? Puzzle().Answer()[size_t(Puzzle().Done())] : -1; }

void EchoesChordPuzzle::Validate(Checker& check) const {
  // Notes are used directly as indices into the gongs, so their number must match the chord's.
  const size_t sung = _shrine ? EchoesChord::ShrineGongs : EchoesChord::HallGongs;
  check.Expect(_gongs.size() == sung, fmt::format("needs {} gongs", sung));
}

void EchoesChordPuzzle::Describe(Fields& f) {
  EchoesTrial::Describe(f);
  f("shrine", _shrine);
  f("chest", _chest);
  f("gongs", _gongs);
  f("masks", _masks);
  f("seals", _seals);
  f("hearing", _hearing);
  f("noteSeconds", _noteSeconds);
  f("notePause", _notePause);
  f("songPause", _songPause);
  f("breath", _breath);
  f("gustDirection", _gustDirection);
  f("gustArea", _gustArea);
  f("gustPush", _gustPush);
  f("gustSeconds", _gustSeconds);
  f("correctSfx", _correctSfx);
  f("wrongSfx", _wrongSfx);
  f("solvedSfx", _solvedSfx);
  f("gustSfx", _gustSfx);
}
