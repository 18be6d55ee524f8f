// What a caller holds of one line that the dialogue box shows.
#pragma once
#include "engine/core/cancel.hpp"
#include "engine/core/task.hpp"
#include "engine/localisation/loc_asset.hpp"

class DialogueOverlay;
class SoundClip;
class Transform;

// One who speaks. If he is an IInteraction too, the box's button goes on with that.
class ICharacter {
 public:
  virtual ~ICharacter() = default;
  virtual LocString CharacterName() const = 0;  // Name is that of his interaction
  virtual LocString Role() const = 0;
  virtual Vec3 VoicePosition() const = 0;
};

struct DialogueEntry {
  LocString Text;
  LocAsset<SoundClip> AudioClip;  // may be empty

  void Describe(Fields& f) {
    f("text", Text);
    f("audioClip", AudioClip);
  }
};

class DialogueToken : public Shared {
 public:
  DialogueToken(DialogueOverlay& overlay, Ref<ICharacter> character, int activationId, CancelToken caller);

  // What this one says, or has said last; none if the box has shown anything else since. Nobody needs to keep it.
  static Ptr<DialogueToken> Of(Ref<ICharacter> speaker);

  const Ref<ICharacter> Character;  // none for a text with pages
  const int ActivationId;
  CancelToken CancellationToken() const { return _source; }

  Task<> WaitForCompletion() const { return _routine; }  // also ends well when the line is cancelled
  bool IsActive() const { return !_routine.Done() && !_source.Cancelled(); }
  void Cancel();
  bool TryEnd();  // false if it can't be read any more

  // For a hero who walks away and comes back. Only the line on the screen moves the box.
  void Hide() { PauseUI(); }
  void PauseUI();
  void ResumeUI();
  bool TryContinue();  // false if the line is over

 private:
  friend class DialogueOverlay;
  bool IsOnScreen() const;

  Ref<DialogueOverlay> _dialogueOverlay;
  CancelSource _source;
  Task<> _routine;
};
