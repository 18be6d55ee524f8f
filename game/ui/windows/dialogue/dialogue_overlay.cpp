#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

#include "engine/core/task_groups.hpp"
#include "engine/input/input.hpp"
#include "engine/sound/sound_clip.hpp"
#include "engine/sound/sound_source.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/text_fader.hpp"
#include "game/ui/kit/text/localized_pages.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(DialogueOverlay);

struct DialogueOverlay::Line {
  LocString Name, Role;
  Vec3 Position;
  DialogueEntry Entry;
  Ref<SoundSource> Source;
  float Pitch;
};

namespace {
constexpr double FadeInSeconds = 0.25, FadeOutSeconds = 0.2, ReadableSeconds = 30;
constexpr float SnapshotSeconds = 0.5f, MinRevealSeconds = 0.3f;

// Returns the length in UTF-16 units, which the reading speeds are based on.
float LengthOf(std::string_view text) {
  int units = 0;
  for (uint8_t byte : text) units += (byte & 0xC0) == 0x80 ? 0 : byte >= 0xF0 ? 2 : 1;
  return float(units);
}

bool AreKeysTaken() {  // whether a window or the menu uses the keys
  const UiEvents* events = UiEvents::Current();
  return WindowManager::ActiveWindows.Any() || (events && events->Navigates);
}

bool IsSubmitPressed() {
  const bool meansSkill = Input::IsPressed(PadControl::RightTrigger);
  return Input::PressedThisUpdate(Key::Enter) || (Input::PressedThisUpdate(PadControl::ButtonSouth) && !meansSkill);
}

Task<Ptr<SoundClip>> LoadClipAsync(LocAsset<SoundClip> voice) {
  try {
    if (auto handle = voice.Load(); handle.IsValid()) co_return co_await handle.ReleaseWithScene().Wait();
  } catch (const std::exception& error) { Log::Exception(error); }
  co_return nullptr;
}
}  // namespace

void DialogueOverlay::Describe(Fields& f) {
  f("cg", _cg, Fill::Self);
  f("name", _name, Fill::Required);
  f("role", _role, Fill::Required);
  f("text", _text, Fill::Required);
  f("skipTextAnimation", _skipTextAnimation, Fill::Required);
  f("hide", _hide, Fill::Required);
  f("readCharsPerSecond", _readCharsPerSecond);
  f("maxRevealSeconds", _maxRevealSeconds);
  f("unvoicedCharsPerSecond", _unvoicedCharsPerSecond);
  f("unvoicedMinSeconds", _unvoicedMinSeconds);
}

void DialogueOverlay::OnCreated() {
  Facade::DialogueOverlay = this;
  Object().SetActive(false);
  _cg->SetAlpha(0);
  Activator.Deactivated.Add(this, &DialogueOverlay::ForceHide);
  _skipTextAnimation->Clicked.Add(this, &DialogueOverlay::Skip);
  _hide->Clicked.Add(this, &DialogueOverlay::CloseBox);
}

// The hero can walk while the box is shown, so it can't have the focus. Its buttons have keys that he doesn't use.
void DialogueOverlay::OnFrame() {
  if (_isPaused || !Activator.IsActive() || AreKeysTaken()) return;
  if (Input::PressedThisUpdate(PadControl::Select))
    _hide->Clicked.Raise();
  else if (IsSubmitPressed() && _skipTextAnimation->Interactable())
    _skipTextAnimation->Clicked.Raise();
}

bool DialogueOverlay::IsShown() const { return Object().ActiveSelf() && !_isPaused; }

// Starts a new line. It activates the box before the old line releases it, so that the box stays open.
Ptr<DialogueToken> DialogueOverlay::Begin(Ref<ICharacter> character, CancelToken token) {
  auto line = Make<DialogueToken>(*this, character, ++_nextActivationId, token);
  Activator.Activate(line->ActivationId);
  if (auto before = std::exchange(_lastToken, line)) before->Cancel();
  std::exchange(_textAnimationCanceller, {}).Cancel();
  _lastNextDialogueInteraction = nullptr;
  _pageCount = 0;
  _isTextRevealing = false;
  _skipTextAnimation->SetInteractable(true);
  return line;
}

Ptr<DialogueToken> DialogueOverlay::Show(Ref<ICharacter> character, DialogueEntry enterDialogue) {
  return Show(character, std::move(enterDialogue), Options());
}

Ptr<DialogueToken> DialogueOverlay::Show(Ref<ICharacter> character, DialogueEntry enterDialogue, Options options) {
  Line line{character->CharacterName(), character->Role(), character->VoicePosition(),
            std::move(enterDialogue),   options.Source,    options.Pitch};
  auto token = Begin(character, options.Token);
  _lastNextDialogueInteraction =
      options.NextDialogueInteraction ? options.NextDialogueInteraction : character.As<IInteraction>();
  token->_routine =
      Run(Speak(std::move(line), token->CancellationToken()), token->CancellationToken(), token->ActivationId);
  return token;
}

Ptr<DialogueToken> DialogueOverlay::ShowText(LocString title, LocString text, CancelToken token) {
  auto line = Begin(nullptr, token);
  const CancelToken own = line->CancellationToken();
  line->_routine = Run(ShowPages(std::move(title), std::move(text), own), own, line->ActivationId);
  return line;
}

// Runs a spoken line or a text with pages, and releases the box some time later. Cancelling isn't an error.
Task<> DialogueOverlay::Run(Task<> routine, CancelToken token, int activationId) {
  const Finally letGo{[&] { HideLater(token, activationId).Detach(); }};
  try {
    co_await routine.Quiet();
  } catch (const DeadObject&) {
    if (Alive()) throw;
  }
}

Task<> DialogueOverlay::HideLater(CancelToken token, int activationId) {
  if (!token.Cancelled()) co_await Wait::Seconds(ReadableSeconds, token).Quiet();
  if (Alive()) Activator.TryDeactivate(activationId);
}

Task<> DialogueOverlay::Speak(Line line, CancelToken token) {
  co_await Wait::NextFrame(token);
  _name->Subscribe(line.Name);
  _role->Clear();
  _role->Subscribe(line.Role);
  const CancelToken reveal = NewReveal(token);
  Appear();
  StopVoice();
  const Ref<TextFader> fader = _text->Find<TextFader>();
  fader->FadeOut();
  _text->Subscribe(line.Entry.Text);

  const Ptr<SoundClip> clip = co_await LoadClipAsync(line.Entry.AudioClip);
  if (token.Cancelled()) co_return;
  const float seconds = clip ? float(clip->Length()) / line.Pitch : UnvoicedSeconds(line.Entry.Text);
  if (clip) PlayVoice(line, clip, seconds);
  PushSnapshot();
  _isTextRevealing = true;

  const Task<> revealed = fader->RevealText(seconds, reveal);
  co_await Wait::Seconds(seconds, token);
  co_await revealed;
  if (token.Cancelled()) co_return;
  _isTextRevealing = false;
  EndReveal();
  PopSnapshot();
  _currentAudio = nullptr;  // the sound ends by itself
}

Task<> DialogueOverlay::ShowPages(LocString title, LocString text, CancelToken token) {
  const std::vector<LocString> pages = LocalizedPages::Resolve(text);
  co_await Wait::NextFrame(token);
  _name->Subscribe(title);
  _role->Clear();
  _pageCount = int(pages.size());
  Appear();
  StopVoice();
  for (size_t page = 0;; page = (page + 1) % pages.size()) {
    _nextPageRequested = false;
    _skipTextAnimation->SetInteractable(true);
    _text->Subscribe(pages[page]);
    const float seconds = LengthOf(pages[page].Resolve()) / _readCharsPerSecond;
    co_await _text->Find<TextFader>()->RevealText(std::min(std::max(seconds, MinRevealSeconds), _maxRevealSeconds),
                                                  NewReveal(token));
    if (token.Cancelled()) co_return;
    _textAnimationCanceller = {};
    _skipTextAnimation->SetInteractable(_pageCount > 1);
    co_await Wait::Until(token, [&] { return _nextPageRequested; });
  }
}

CancelToken DialogueOverlay::NewReveal(CancelToken line) {
  return _textAnimationCanceller = CancelSource::Linked(line);
}

float DialogueOverlay::UnvoicedSeconds(const LocString& text) const {
  return std::max(_unvoicedMinSeconds, LengthOf(text.Resolve()) / _unvoicedCharsPerSecond);
}

void DialogueOverlay::EndReveal() {
  std::exchange(_textAnimationCanceller, {}).Cancel();
  _skipTextAnimation->SetInteractable(_lastNextDialogueInteraction || _pageCount > 1);
}

void DialogueOverlay::Skip() {
  if (_textAnimationCanceller) {
    EndReveal();
  } else if (_pageCount > 1) {
    _nextPageRequested = true;
  } else if (const Ref<IInteraction> next = _lastNextDialogueInteraction) {
    const Ref<IInteractable> interactable = next->Interactable();
    if (interactable && interactable->CanInteract() && Contains(interactable->Interactions(), next))
      interactable->Interact(*next, Facade::Player->Interactor());
    else
      CloseBox();  // the conversation can't go on
  }
}

bool DialogueOverlay::EndLineBefore(Ref<IInteraction> next, bool alsoRead) {
  const bool isNext = _lastToken && _lastNextDialogueInteraction == next;
  return isNext && (alsoRead || _lastToken->IsActive()) && _lastToken->TryEnd();
}

void DialogueOverlay::CloseBox() {
  if (auto line = std::exchange(_lastToken, nullptr)) line->Cancel();
  Activator.ForceRestoreAndDeactivate();
}

void DialogueOverlay::Appear() {
  _isPaused = false;
  Object().SetActive(true);
  _cg->SetBlocksHits(true);
  _cg->SetInteractable(true);
  FadeTo(1, FadeInSeconds);
  ShownChanged.RaiseGuarded(true);
}

void DialogueOverlay::PauseUI() {
  if (std::exchange(_isPaused, true)) return;
  _cg->SetBlocksHits(false);
  _cg->SetInteractable(false);
  FadeTo(0, FadeOutSeconds);
  PopSnapshot();
  ShownChanged.RaiseGuarded(false);
}

void DialogueOverlay::ResumeUI() {
  if (!_isPaused) return;
  Appear();
  if (_isTextRevealing) PushSnapshot();
}

void DialogueOverlay::ForceHide() {
  StopVoice();
  FadeTo(0, FadeOutSeconds).OnDone(this, [this] { Object().SetActive(false); });
  PopSnapshot();
  ShownChanged.RaiseGuarded(false);
}

const Tween& DialogueOverlay::FadeTo(float alpha, double seconds) {
  _showTween.Kill();
  _showTween = Tweens::Value(this, _cg->Alpha(), alpha, seconds, [this](float now) { _cg->SetAlpha(now); });
  return _showTween.On(Clock::Unscaled);
}

void DialogueOverlay::PlayVoice(const Line& line, const Ptr<SoundClip>& clip, float seconds) {
  const Ref<SoundManager> sound = SoundManager::Instance;
  if (line.Source) {
    line.Source->Clip = clip;
    if (sound) line.Source->Output = sound->ChannelNPC.Group;
    line.Source->Play();
    return;
  }
  _currentAudio = sound ? SoundManager::PlaySfx(clip, line.Position, 1, &sound->ChannelNPC) : nullptr;
  if (!_currentAudio) return;
  _currentClip = clip;
  _currentAudio->Source().Pitch = line.Pitch;
  _currentAudio->RemainingLifetime = seconds;
}

// Stops a voice that uses a source of the pool, unless it has ended and the pool has given the source to another sound.
void DialogueOverlay::StopVoice() {
  const auto voice = std::exchange(_currentAudio, nullptr);
  if (voice && !voice->IsDisposed && voice->Source().Clip == _currentClip) voice->Dispose();
}

void DialogueOverlay::PushSnapshot() {
  if (auto sound = SoundManager::Instance) sound->PushSnapshot(this, sound->NpcTalkSnapshot, SnapshotSeconds);
}

void DialogueOverlay::PopSnapshot() {
  if (auto sound = SoundManager::Instance) sound->RemoveSnapshot(this, SnapshotSeconds);
}
