/*
 * Links the handle of a line to the box that shows it. The token acts on the box only while the
 * box still has this very token as its last line, and Cancel ends both sides: first the token's
 * own source, then its key in the box's Activator.
 */
#include "game/ui/windows/dialogue/dialogue_token.hpp"

#include "game/services/facade.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

DialogueToken::DialogueToken(DialogueOverlay& overlay, Ref<ICharacter> character, int activationId, CancelToken caller)
    : Character(character),
      ActivationId(activationId),
      _dialogueOverlay(&overlay),
      _source(CancelSource::Linked(caller, CancelToken(&overlay))) {}

Ptr<DialogueToken> DialogueToken::Of(Ref<ICharacter> speaker) {
  const Ref<DialogueOverlay> box = Facade::DialogueOverlay;
  const Ptr<DialogueToken> last = box ? box->LastLine() : nullptr;
  return speaker && last && last->Character == speaker ? last : nullptr;
}

bool DialogueToken::IsOnScreen() const { return _dialogueOverlay && _dialogueOverlay->_lastToken.Get() == this; }

void DialogueToken::Cancel() {
  _source.Cancel();
  // The reference is cleared before the box is told, so a repeated or nested Cancel finds no box,
  // and IsOnScreen is false from here on.
  if (auto overlay = std::exchange(_dialogueOverlay, nullptr)) overlay->Activator.TryDeactivate(ActivationId);
}

bool DialogueToken::TryEnd() {
  const bool canBeRead = IsOnScreen() && _dialogueOverlay->IsShown();
  if (!IsActive() && !canBeRead) return false;
  Cancel();
  return true;
}

void DialogueToken::PauseUI() {
  if (IsOnScreen()) _dialogueOverlay->PauseUI();
}

void DialogueToken::ResumeUI() {
  if (IsOnScreen()) _dialogueOverlay->ResumeUI();
}

bool DialogueToken::TryContinue() {
  if (!IsActive()) return false;
  ResumeUI();
  return true;
}
