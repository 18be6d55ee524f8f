// The box that shows what characters say and what inscriptions read: `Facade::DialogueOverlay`.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"
#include "game/core/activation_stack.hpp"
#include "game/ui/windows/dialogue/dialogue_token.hpp"

class CustomAudioSource3D;
class IInteraction;
class SoundSource;
class UILocalizedLabel;
class UiButton;
class UiGroup;

// A new line cancels the previous one. A pause of the game halts the text of a line, but not its voice.
class DialogueOverlay : public Component {
 public:
  struct Options {
    Ref<SoundSource> Source;  // for the voice; null: a source of the pool, at the speaker's position
    CancelToken Token;
    Ref<IInteraction> NextDialogueInteraction;  // what the button does when the whole text is shown
    float Pitch = 1;
  };

  ActivationStack Activator;  // one key for each line; without any key the box closes
  Event<bool> ShownChanged;   // whether the box is shown; a line may continue while it is hidden

  // Shows a spoken line. It ends when it has been spoken, and can be read for another 30 seconds.
  Ptr<DialogueToken> Show(Ref<ICharacter> character, DialogueEntry enterDialogue, Options options);
  Ptr<DialogueToken> Show(Ref<ICharacter> character, DialogueEntry enterDialogue);
  // Shows a text with pages. After the last page comes the first again, until the player closes the box or the text is
  // cancelled.
  Ptr<DialogueToken> ShowText(LocString title, LocString text, CancelToken token = {});

  bool IsShown() const;
  const Ptr<DialogueToken>& LastLine() const { return _lastToken; }  // null once the player has closed the box
  // Ends the line if its button would start `next`, and returns whether it did. For speakers who would only repeat
  // themselves. With `alsoRead`, this includes a line that has been spoken but can still be read.
  bool EndLineBefore(Ref<IInteraction> next, bool alsoRead = true);
  void PauseUI();  // hides the box; the line and its voice continue
  void ResumeUI();
  void ForceHide();

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  friend class DialogueToken;
  struct Line;

  Ptr<DialogueToken> Begin(Ref<ICharacter> character, CancelToken token);
  Task<> Run(Task<> routine, CancelToken token, int activationId);
  Task<> Speak(Line line, CancelToken token);
  Task<> ShowPages(LocString title, LocString text, CancelToken token);
  Task<> HideLater(CancelToken token, int activationId);
  void PlayVoice(const Line& line, const Ptr<SoundClip>& clip, float seconds);
  void StopVoice();
  float UnvoicedSeconds(const LocString& text) const;
  CancelToken NewReveal(CancelToken line);
  void EndReveal();
  void Appear();
  const Tween& FadeTo(float alpha, double seconds);
  void PushSnapshot();
  void PopSnapshot();
  void Skip();
  void CloseBox();

  Ref<UiGroup> _cg;
  Ref<UILocalizedLabel> _name, _role, _text;
  Ref<UiButton> _skipTextAnimation, _hide;
  float _readCharsPerSecond = 60, _maxRevealSeconds = 4;           // for texts with pages
  float _unvoicedCharsPerSecond = 15, _unvoicedMinSeconds = 2.5f;  // for spoken lines without a voice

  Ref<CustomAudioSource3D> _currentAudio;
  Ref<SoundClip> _currentClip;
  Tween _showTween;
  CancelSource _textAnimationCanceller;
  Ptr<DialogueToken> _lastToken;
  Ref<IInteraction> _lastNextDialogueInteraction;
  bool _isPaused = false, _isTextRevealing = false, _nextPageRequested = false;
  int _nextActivationId = 0, _pageCount = 0;
};
