/*
 * Connects the statues of a hall to the puzzle that knows which of them are marked. The statues
 * report cuts, blows and deaths by their number; the puzzle judges each one, and the answer
 * decides whether the statue topples, wakes or is left alone. Each statue that counts goes through
 * OnDown, which refreshes the clues and, after the last one, opens the trial.
 */
#include "game/dungeons/echoes/statues/echoes_topple_marked.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/echoes/statues/echoes_plinth_statue.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(EchoesToppleMarked);
DEBUG_COMMAND(&EchoesToppleMarked::NextMarked, {.Description = "Which marked statue of a hall still stands"});
DEBUG_COMMAND(&EchoesToppleMarked::NextUnmarked, {.Description = "Which statue of a hall stands without a mark"});

int EchoesToppleMarked::FirstStanding(bool isMarked) const {
  for (int i = 0; const auto& statue : _statues) {
    // A statue that has woken no longer counts as standing, even while its enemy lives.
    if (statue->State() == PlinthState::Dormant && Puzzle().IsMarked(i) == isMarked) return i;
    ++i;
  }
  return -1;
}

LocString EchoesToppleMarked::Progress(Name key) const { return {"Master", key, Puzzle().Down(), Puzzle().Needed()}; }

void EchoesToppleMarked::ShowTask() {
  if (HasTask()) TellHero(Progress("Dungeon Topple Hint"));
}

void EchoesToppleMarked::OnCreated() {
  for (int i = 0; const auto& statue : _statues) {
    statue->StakeCut.Add(this, [this, i](EchoesPlinthStatue&) { OnCut(i); });
    statue->HeroHit.Add(this, [this, i](EchoesPlinthStatue&) { OnStruck(i); });
    statue->Slain.Add(this, [this, i](EchoesPlinthStatue&) { OnSlain(i); });
    ++i;
  }
}

void EchoesToppleMarked::Arrange() {
  // Needed before the statues' first frame, when an unmanaged one may begin to watch for the hero.
  for (const auto& statue : _statues) statue->Managed = true;
  if (Puzzle().IsSolved()) SetInert();
  ShowClues();
}

// The statues remember what the hero did earlier in this run, but not that he solved the trial in an earlier one.
void EchoesToppleMarked::OnAttached() {
  for (int i = 0; const auto& statue : _statues)
    if (Puzzle().IsToppled(i++)) statue->ShowFelled();
  if (!HasTask()) Updated.RaiseLogged();
}

void EchoesToppleMarked::ShowClues() const {
  auto show = [](const std::vector<Ref<SceneObject>>& clues, int statue, bool shown) {
    // The lists of clues may be shorter than that of the statues; those beyond the end have no
    // clue.
    if (size_t(statue) < clues.size()) clues[size_t(statue)]->SetActive(shown);
  };
  for (int i = 0; const auto& statue : _statues) {
    const bool isLit = Puzzle().IsLit(i);
    show(_clueLit, i, isLit);
    show(_clueDark, i, !isLit);
    statue->ShowMark(isLit);
    ++i;
  }
}

void EchoesToppleMarked::SetInert() const {
  for (const auto& statue : _statues) statue->SetInert(true);
}

void EchoesToppleMarked::OnCut(int statue) {
  switch (Puzzle().Cut(statue)) {
    case ToppleStep::Ignored: break;
    case ToppleStep::Wrong:
      // Only wakes the statue and leaves the count alone, so neither OnDown nor the hint follows.
      _statues[size_t(statue)]->Wake();
      TellHero("Dungeon Topple Wrong");
      break;
    case ToppleStep::Down:
    case ToppleStep::Solved:
      _statues[size_t(statue)]->Topple(true);
      OnDown();
      // After OnDown, so that the hint shows the new count. ShowTask stays silent once no task is
      // left.
      ShowTask();
      break;
  }
}

void EchoesToppleMarked::OnStruck(int statue) {
  if (!Puzzle().Hit(statue)) return;
  _statues[size_t(statue)]->Wake();
  ShowClues();
  TellHero("Dungeon Statue Struck");
}

void EchoesToppleMarked::OnSlain(int statue) {
  // The puzzle answers Ignored for a death that doesn't count. No hint follows here, unlike after
  // a cut.
  if (Puzzle().Slain(statue) != ToppleStep::Ignored) OnDown();
}

void EchoesToppleMarked::OnDown() {
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), Tf().Position()).Detach();
  ShowClues();
  if (!Puzzle().IsSolved()) return;
  // Statues still standing can then be neither cut nor woken. Enemies that are already awake fight
  // on.
  SetInert();
  TellHero("Dungeon Topple Open");
  Updated.RaiseLogged();
}

void EchoesToppleMarked::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  f("statues", _statues);
  f("clueLit", _clueLit);
  f("clueDark", _clueDark);
}
