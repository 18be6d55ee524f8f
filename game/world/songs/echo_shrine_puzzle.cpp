/*
 * Gives the stones their songs at random, and opens the gates once enough correct stones are lit.
 * OnFirstFrame divides the stones other than the origin stone into correct and wrong ones, and
 * connects each group to its own handler. The correct handler collects stones until the count is
 * reached; the wrong one empties that collection and puts the stones out. The order in which the
 * correct stones were drawn is also the order of the final chime.
 */
#include "game/world/songs/echo_shrine_puzzle.hpp"

#include "engine/camera/virtual_camera.hpp"
#include "engine/data/types.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/core/random_picks.hpp"
#include "game/world/gates/gates_cut.hpp"
#include "game/world/songs/echo_rings.hpp"

REGISTER_TYPE(EchoShrinePuzzle);

void EchoShrinePuzzle::OnCreated() { _camera->Object().SetActive(false); }

std::vector<Ref<EchoStone>> EchoShrinePuzzle::Candidates() const {
  auto candidates = _stones;
  std::erase(candidates, _originStone);
  return candidates;
}

// A group without stones needs no songs: with 4 candidates and 4 correct ones, the wrong songs may
// be missing. A negative count is taken as 0.
bool EchoShrinePuzzle::HasSongsFor(size_t candidates) const {
  const size_t correct = std::min(candidates, size_t(std::max(_correctCount, 0)));
  return (correct == 0 || !_correctSfx.empty()) && (correct == candidates || !_wrongSfx.empty());
}

void EchoShrinePuzzle::OnFirstFrame() {
  auto candidates = Candidates();
  // Without this, the remainders below could divide by zero.
  if (!HasSongsFor(candidates.size())) return;
  _originStone->Initialize(RandomOrDefault(_originSfx), _rings, EchoRings::MatchPattern);

  for (size_t wrongStones = 0; !candidates.empty();) {
    // Each stone is removed once drawn, so none gets two songs.
    const Ref<EchoStone> stone = RandomItem(candidates);
    std::erase(candidates, stone);
    if (std::ssize(_successStones) < _correctCount) {
      // Songs repeat if there are too few: with 2 songs, 3 correct stones get the first, the
      // second and the first.
      stone->Initialize(_correctSfx[_successStones.size() % _correctSfx.size()], _rings, EchoRings::MatchPattern);
      stone->Activated.Add(this, &EchoShrinePuzzle::OnCorrectActivated);
      _successStones.push_back(stone);
    } else {
      const size_t song = wrongStones++ % _wrongSfx.size();
      const int pattern = EchoRings::WrongPattern(int(song), _rings ? _rings->PatternCount() : 0);
      stone->Initialize(_wrongSfx[song], _rings, pattern);
      stone->Activated.Add(this, &EchoShrinePuzzle::OnWrongActivated);
    }
  }
  // Comes last, so that the origin stone sings the note after those of the correct stones, if the
  // chime has one.
  _successStones.push_back(_originStone);
}

Task<> EchoShrinePuzzle::OnCorrectActivated(EchoStone& stone) {
  constexpr float ShortestRest = 0.25f, LongestRest = 0.4f;
  // A stone that is already in the list doesn't count again, so lighting it twice brings the gates
  // no nearer.
  if (!AddUnique(_activatedStones, Ref<EchoStone>(&stone)) || std::ssize(_activatedStones) < _correctCount) co_return;
  // Stops at the shorter list: with 4 stones and 2 notes, the first 2 stones sing.
  for (size_t i = 0; i < std::min(_successSfx.size(), _successStones.size()); ++i) {
    co_await Wait::Seconds(Random::Float(ShortestRest, LongestRest), this);
    SoundManager::PlaySfx(_successStones[i]->Tf().Position(), _successSfx[i]);
  }
  co_await ShowGatesOpening(_gates, _camera);
}

// One mistake costs all progress: the correct stones lit before it must be lit again.
void EchoShrinePuzzle::OnWrongActivated(EchoStone&) {
  _activatedStones.clear();
  for (const auto stone : _stones) stone->Deactivate();
}

void EchoShrinePuzzle::Describe(Fields& f) {
  f("stones", _stones, Fill::Child);
  f("originStone", _originStone, Fill::Required);
  f("correctCount", _correctCount);
  f("originSfx", _originSfx);
  f("correctSfx", _correctSfx);
  f("wrongSfx", _wrongSfx);
  f("rings", _rings);
  f("gates", _gates, Fill::Required);
  f("successSfx", _successSfx);
  f("camera", _camera, Fill::Required);
}

void EchoShrinePuzzle::Validate(Checker& check) const {
  const auto candidates = Candidates();
  check.Expect(HasSongsFor(candidates.size()), "has stones for which there is no song");
  check.Expect(std::ssize(candidates) >= _correctCount, "has fewer stones than must be lit");
  // The extra note is for the origin stone.
  check.Expect(std::ssize(_successSfx) <= _correctCount + 1, "has a chime with more notes than stones to sing them");
}
