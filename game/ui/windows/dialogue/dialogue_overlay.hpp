// The box in which characters speak and inscriptions are read: `Facade::DialogueOverlay`.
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

// A new line cancels the one before it. Lines last in the game's time.
class DialogueOverlay : public Component {
 public:
  struct Options {
    Ref<SoundSource> Source;  // for the voice; none: one of the pool, where the speaker stands
    CancelToken Token;
    Ref<IInteraction> NextDialogueInteraction;  // what the button does once the text is there
    float Pitch = 1;
  };

  ActivationStack Activator;  // one key for each line; the box goes with the last
  Event<bool> ShownChanged;   // also when a line goes on out of sight

  // It ends when it has been spoken, and can be read for half a minute more.
  Ptr<DialogueToken> Show(Ref<ICharacter> character, DialogueEntry enterDialogue, Options options);
  Ptr<DialogueToken> Show(Ref<ICharacter> character, DialogueEntry enterDialogue);
  // The player turns its pages, round and round, until he closes the box or it is cancelled.
  Ptr<DialogueToken> ShowText(LocString title, LocString text, CancelToken token = {});

  bool IsShown() const;
  const Ptr<DialogueToken>& LastLine() const { return _lastToken; }  // none once the player has closed the box
  // If the button would go on with that now: who has only a repetition left to say lets the press end his line instead.
  // A line that is out, but can still be read, counts too if `alsoRead`.
  bool EndLineBefore(Ref<IInteraction> next, bool alsoRead = true);
  void PauseUI();  // out of sight; the line and its voice go on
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
  float _readCharsPerSecond = 60, _maxRevealSeconds = 4;           // of pages
  float _unvoicedCharsPerSecond = 15, _unvoicedMinSeconds = 2.5f;  // of lines

  Ref<CustomAudioSource3D> _currentAudio;
  Ref<SoundClip> _currentClip;
  Tween _showTween;
  CancelSource _textAnimationCanceller;
  Ptr<DialogueToken> _lastToken;
  Ref<IInteraction> _lastNextDialogueInteraction;
  bool _isPaused = false, _isTextRevealing = false, _nextPageRequested = false;
  int _nextActivationId = 0, _pageCount = 0;
};
