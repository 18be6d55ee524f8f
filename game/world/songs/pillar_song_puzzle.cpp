#include "game/world/songs/pillar_song_puzzle.hpp"

#include "engine/data/types.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/random_picks.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PillarSongPuzzle);

static bool IsPlayerHit(const DamageTakenEventArgs& hit) {
  return Facade::Player && hit.Owner && hit.Owner->Tf().IsUnder(Facade::Player->Tf());
}

void PillarSongPuzzle::OnFirstFrame() {
  GatesInteractionValidatorBase::OnFirstFrame();
  if (_lockedChest) _lockedChest->InteractionValidators().Add(this);

  const int count = int(_pillars.size());
  RandomStream random(Random::Int(INT32_MIN, INT32_MAX));
  _song.emplace(count, random);
  _noteOfPillar = PillarSong(count, random).Order();
  if (_lockedChest && _lockedChest->IsOpened().Value()) _song->MarkSolved();

  for (int pillar = 0; pillar < count; ++pillar) {
    _pillars[size_t(pillar)].Health->DamageTaken.Add(this, [this, pillar](const DamageTakenEventArgs& hit) {
      if (IsPlayerHit(hit)) OnPillarHit(pillar);
    });
  }
  RefreshGlows();
}

GatesValidationState PillarSongPuzzle::State() const {
  return !_song || _song->IsSolved() ? GatesValidationState::Unlocked : GatesValidationState::Locking;
}

Task<GatesValidationState> PillarSongPuzzle::Validate(Ref<PlayerInteractor>) {
  if (State() == GatesValidationState::Locking) PlaySong().Detach();
  co_return State();
}

Task<> PillarSongPuzzle::PlaySong() {
  StopSong();
  _song->Restart();
  RefreshGlows();
  _singing = CancelSource::Linked(this);
  const CancelToken until = _singing.Token();

  co_await Wait::Seconds(_songDelay, until);
  for (const int pillar : _song->Order()) {
    Sing(pillar);
    FlashGlow(pillar, until).Detach();
    co_await Wait::Seconds(_noteInterval, until);
  }
}

Task<> PillarSongPuzzle::FlashGlow(int pillar, CancelToken until) {
  SetGlow(pillar, true);
  co_await Wait::Seconds(_noteGlowTime, until);
  SetGlow(pillar, _song->IsLit(pillar));
}

void PillarSongPuzzle::StopSong() { _singing.Cancel(); }

void PillarSongPuzzle::OnPillarHit(int pillar) {
  StopSong();
  const auto result = _song->Hit(pillar);
  if (result == PillarSong::HitResult::Wrong)
    SoundManager::PlaySfx(PillarPosition(pillar), RandomOrDefault(_wrongSfx));
  else
    Sing(pillar);
  RefreshGlows();
  if (result == PillarSong::HitResult::Solved) Solve().Detach();
}

Task<> PillarSongPuzzle::Solve() {
  FireUpdatedEvent();
  co_await Wait::Seconds(_noteInterval, this);
  for (const int pillar : _song->Order()) {
    Sing(pillar);
    co_await Wait::Seconds(_solvedNoteInterval, this);
  }
  if (_lockedChest) co_await _lockedChest->OpenWithAnimation();
}

void PillarSongPuzzle::Sing(int pillar) const {
  if (_notes.empty()) return;
  SoundManager::PlaySfx(PillarPosition(pillar), _notes[size_t(_noteOfPillar[size_t(pillar)]) % _notes.size()]);
}

Vec3 PillarSongPuzzle::PillarPosition(int pillar) const { return _pillars[size_t(pillar)].Health->Tf().Position(); }

void PillarSongPuzzle::SetGlow(int pillar, bool glows) const {
  if (const auto glow = _pillars[size_t(pillar)].Glow) glow->SetActive(glows);
}

void PillarSongPuzzle::RefreshGlows() const {
  for (int pillar = 0; pillar < std::ssize(_pillars); ++pillar) SetGlow(pillar, _song->IsLit(pillar));
}

void PillarSongPuzzle::SongPillar::Describe(Fields& f) {
  f("health", Health, Fill::Required);
  f("glow", Glow);
}

void PillarSongPuzzle::Validate(Checker& check) const {
  check.Expect(bool(_lockedChest), "is a lock that holds nothing");
}

void PillarSongPuzzle::Describe(Fields& f) {
  GatesInteractionValidatorBase::Describe(f);
  f("lockedChest", _lockedChest);
  f("pillars", _pillars);
  f("notes", _notes);
  f("wrongSfx", _wrongSfx);
  f("songDelay", _songDelay);
  f("noteInterval", _noteInterval);
  f("noteGlowTime", _noteGlowTime);
  f("solvedNoteInterval", _solvedNoteInterval);
}
