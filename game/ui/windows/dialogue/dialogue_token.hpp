// A handle to one line that the dialogue box shows.
#pragma once
#include "engine/core/cancel.hpp"
#include "engine/core/task.hpp"
#include "engine/localisation/loc_asset.hpp"

class DialogueOverlay;
class SoundClip;
class Transform;

// A speaker. If he is also an IInteraction, the box's button starts that interaction, unless the line names another.
class ICharacter {
 public:
  virtual ~ICharacter() = default;
  virtual LocString CharacterName() const = 0;  // not called `Name`, which is the name of his interaction
  virtual LocString Role() const = 0;
  virtual Vec3 VoicePosition() const = 0;
};

struct DialogueEntry {
  LocString Text;
  LocAsset<SoundClip> AudioClip;  // empty if the text has no voice

  void Describe(Fields& f) {
    f("text", Text);
    f("audioClip", AudioClip);
  }
};

class DialogueToken : public Shared {
 public:
  DialogueToken(DialogueOverlay& overlay, Ref<ICharacter> character, int activationId, CancelToken caller);

  // Returns the line that the speaker is saying or has said last, or null if the player has closed the box or it has
  // shown another line since. So the caller needn't keep the token.
  static Ptr<DialogueToken> Of(Ref<ICharacter> speaker);

  const Ref<ICharacter> Character;  // null for a text with pages
  const int ActivationId;
  CancelToken CancellationToken() const { return _source; }

  Task<> WaitForCompletion() const { return _routine; }  // succeeds even if the line is cancelled
  bool IsActive() const { return !_routine.Done() && !_source.Cancelled(); }
  bool IsOnScreen() const;  // whether the box still has this line, even if the box is hidden at the moment
  void Cancel();
  bool TryEnd();  // cancels the line; false if it has ended and isn't shown any more

  // These hide the box when the hero walks away and show it again when he comes back. They do nothing unless the box
  // still has this line.
  void Hide() { PauseUI(); }
  void PauseUI();
  void ResumeUI();
  bool TryContinue();  // shows the box again; false if the line has ended

 private:
  friend class DialogueOverlay;

  Ref<DialogueOverlay> _dialogueOverlay;
  CancelSource _source;
  Task<> _routine;
};
