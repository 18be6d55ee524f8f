/*
 * Shows the results of a run once, when the window is created, and redraws the leaderboard part
 * whenever the record changes. OnCreated subscribes, draws everything, and then starts the report
 * of the score, whose progress comes back through the record. The button opens the leaderboard or
 * logs in, depending on whether there is a board, and is blocked while that runs. The music fades
 * out on opening and back in on closing, and the closed window respawns the player at most once.
 * Without an arena the run's numbers are zeros, but the record must exist.
 */
#include "game/arena/ui/window_arena_score.hpp"

#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/arena/arena.hpp"
#include "game/arena/arena_board.hpp"
#include "game/arena/ui/arena_text.hpp"
#include "game/arena/ui/ui_arena_board_cloud.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Window_ArenaScore);

void Window_ArenaScore::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("kills", _kills, Fill::Required);
  f("killsCaption", _killsCaption, Fill::Required);
  f("recordRow", _recordRow, Fill::Required);
  f("recordNewBg", _recordNewBg, Fill::Required);
  f("recordPlainBg", _recordPlainBg, Fill::Required);
  f("recordTrophy", _recordTrophy, Fill::Required);
  f("record", _record, Fill::Required);
  f("recordNewColor", _recordNewColor);
  f("recordPlainColor", _recordPlainColor);
  f("goldColor", _goldColor);
  f("waves", _waves, Fill::Required);
  f("trials", _trials, Fill::Required);
  f("experience", _experience, Fill::Required);
  f("goldPickedUp", _goldPickedUp, Fill::Required);
  f("goldLeft", _goldLeft, Fill::Required);
  f("boardCloud", _boardCloud, Fill::Required);
  f("boardCheck", _boardCheck, Fill::Required);
  f("boardRanking", _boardRanking, Fill::Required);
  f("board", _board, Fill::Required);
  f("boardButton", _boardButton, Fill::Required);
  f("boardButtonLabel", _boardButtonLabel, Fill::Required);
}

void Window_ArenaScore::OnCreated() {
  KorvaneWindow::OnCreated();
  Opening.Add(this, [this](WindowBase&) { FadeMusic(0); });
  Closing.Add(this, [this](WindowBase&) { FadeMusic(1); });
  Closed.Add(this, [this](WindowBase&) { Respawn(); });
  _boardButton->Clicked.Add(this, &Window_ArenaScore::OnBoardButton);

  _arena = Facade::Arena;
  _arenaRecord = Facade::ArenaRecord;
  _arenaRecord->Changed.Add(this, [this](ArenaRecord&) { ShowBoard(); });
  ShowResult();
  ShowBoard();
  // Started after the subscription, so that any change it causes reaches ShowBoard.
  _arenaRecord->Report().Detach();
}

void Window_ArenaScore::OnDestroyed() {
  // Set before the base class runs, so that a Closed raised from there would not respawn anyone.
  _used = true;  // if it is destroyed with its scene, the player is already leaving
  KorvaneWindow::OnDestroyed();
}

int Window_ArenaScore::Score() const { return _arena ? _arena->Score() : 0; }

void Window_ArenaScore::ShowResult() {
  _kills->SetText(NumberText(Score(), "n0"));
  _killsCaption->Subscribe(ArenaText("arena-summary-kills", Score()));
  ShowRecord();

  _waves->SetText(NumberText(_arena ? _arena->WavesCleared() : 0, "n0"));
  _trials->Subscribe(ArenaText("arena-summary-trials", _arena ? _arena->TrialsCleared() : 0));
  _experience->SetText("+" + NumberText(_arena ? _arena->ExperienceGained() : 0, "n0"));
  _goldPickedUp->SetText("+" + NumberText(_arena ? _arena->GoldPickedUp() : 0, "n0"));

  const auto& lost = Facade::Storage->CurrentCharacterStorage().DeathCache.CurrentGoldToRestore;
  const int64_t goldLeft = lost.Amount.Value().ToWhole();
  // The label is hidden when no gold was left behind.
  _goldLeft->Object().SetActive(goldLeft > 0);
  _goldLeft->Subscribe(ArenaText("arena-summary-gold-left", goldLeft));
}

void Window_ArenaScore::ShowRecord() {
  const int score = Score(), before = _arenaRecord->RecordBefore();
  // An equal score is not a new record: with 40 before and 40 now, the missed text gets 40 and 1,
  // the kills that were lacking.
  const bool isNew = score > 0 && before < score;
  _recordRow->SetActive(score > 0 || before > 0);
  _recordNewBg->SetActive(isNew);
  _recordPlainBg->SetActive(!isNew);
  _recordTrophy->SetTint(isNew ? _goldColor : _recordPlainColor);
  _record->Label().SetTint(isNew ? _recordNewColor : _recordPlainColor);
  // The cast comes before the sum, because adding 1 to the largest int would overflow.
  _record->Subscribe(!isNew       ? ArenaText("arena-summary-record-missed", before, int64_t(before) - score + 1)
                     : before > 0 ? ArenaText("arena-summary-new-record", before)
                                  : ArenaText("arena-summary-first-record"));
}

void Window_ArenaScore::ShowBoard() {
  const ArenaRecord& record = *_arenaRecord;
  // Compares with the best score, not with this run's: if the board has 30 and the best is 40, the
  // result counts as local even after a poor run.
  const bool isOnBoard = record.HasBoard() && !record.IsSending() && record.BoardScore() >= record.Best();
  // Separates a result that this run brought to the board from one that was there already. It
  // chooses between the check mark and the ranking icon, and between the last two texts.
  const bool isFresh = Score() > record.RecordBefore() || record.SentThisRun();
  _boardCloud->Show(record.IsSending() ? ArenaRecord::Cloud::Sending : ArenaRecord::Cloud::None);
  _boardCheck->SetActive(isOnBoard && isFresh);
  _boardRanking->SetActive(isOnBoard && !isFresh);

  _boardButton->Object().SetActive(record.IsBoardPlatform());
  _boardButton->SetInteractable(!_boardBusy);
  _boardButtonLabel->Subscribe(record.HasBoard() ? ArenaText("Vavadu'z Edazozur") : ArenaText("Log In"));

  // Comes first, or a player without a board would be told that the score is local instead of
  // being asked to sign in.
  if (record.IsBoardPlatform() && !record.HasBoard())
    _board->Subscribe(ArenaText(SignInKey));
  else if (record.IsSending())
    _board->Subscribe(ArenaText("arena-summary-board-sending"));
  else if (!isOnBoard)
    _board->Subscribe(ArenaText("arena-summary-board-local"));
  else if (isFresh)
    _board->Subscribe(ArenaText("arena-counter-board-sent", record.BoardScore()));
  else
    _board->Subscribe(ArenaText("arena-summary-board-kept", record.BoardScore()));
}

Task<> Window_ArenaScore::OnBoardButton() {
  // A second click while the first is still being handled ends here.
  if (std::exchange(_boardBusy, true)) co_return;
  // Makes the button usable again however the coroutine ends. The window may have gone during the
  // wait, so it is redrawn only if it is alive.
  Finally usable{[&] {
    _boardBusy = false;
    if (Alive()) ShowBoard();
  }};
  // Redraws with _boardBusy set, which disables the button before the wait.
  ShowBoard();
  if (_arenaRecord->HasBoard())
    co_await ArenaBoard::Show("arena-board");
  else
    co_await Facade::CloudAuth->ManualLogIn();
}

void Window_ArenaScore::FadeMusic(float volume) {
  constexpr double Seconds = 0.5;
  if (SoundManager::Instance) SoundManager::Instance->ChannelMusic.Fade(this, volume, Seconds);
}

void Window_ArenaScore::Respawn() {
  // The exchange lets one call through; later ones, and those after OnDestroyed, do nothing.
  if (!std::exchange(_used, true)) Gameplay::RespawnPlayerAsync("arena-score-window", true).Detach();
}
