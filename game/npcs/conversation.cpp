#include "game/npcs/conversation.hpp"

#include <fmt/format.h>

#include "engine/data/checker.hpp"
#include "engine/sound/sound_clip.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/health/health.hpp"
#include "game/npcs/npc_interactable_base.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
template <class T> std::string Filled(std::string_view format, const T& value) {
  return fmt::format(fmt::runtime(format), value);
}
}  // namespace

Conversation::Line::Line(Conversation& speech, DialogueEntry entry, DialogueOverlay::Options options)
    : _speech(speech), _own(speech.RenewCanceller()) {
  if (!speech.KeepsStill && !speech.Gestures.States.empty()) speech.Gesticulate(_own).Detach();
  _token = Facade::DialogueOverlay->Show(speech._person, std::move(entry), std::move(options));
}

// Nothing to do if `_own` was cancelled: then the next line has begun, or the hero has left.
Conversation::Line::~Line() {
  if (_own.Cancelled()) return;
  _speech.RenewCanceller();
  if (_speech.Animator) _speech.Animator->SetLocked(false);
}

LineEnd Conversation::Line::HowItEnded() const {
  if (!_own.Cancelled()) return LineEnd::Heard;
  return _speech._canceller ? LineEnd::Skipped : LineEnd::Left;
}

void Conversation::ComeFrom(NpcInteractableBase& body) {
  Animator = body.Animator();
  const auto health = body.Find<Health>();
  if (!health) return;
  health->Death.Add(this, [this](const DamageTakenEventArgs&) {
    if (const auto line = DialogueToken::Of(_person)) line->Cancel();
  });
}

CancelSource Conversation::RenewCanceller() {
  _canceller.Cancel();
  return _canceller = CancelSource::New();
}

bool Conversation::HeroComes() {
  const auto line = DialogueToken::Of(_person);
  return line && line->TryContinue();
}

void Conversation::HeroLeaves() {
  if (const auto line = DialogueToken::Of(_person)) line->Hide();
  std::exchange(_canceller, {}).Cancel();
}

bool Conversation::HasSpoken() const {
  return std::ranges::any_of(_lists, [](const TalkList* list) { return list->Heard() > 0; });
}

// Picks a gesture other than the present one, which the animator would refuse to play again.
Name Conversation::PickGesture() const {
  const Name now = Animator->GetCurrentAnimation(Gestures.Layer);
  const bool isOneOfMany = Gestures.First < Gestures.Last;
  for (;;) {
    const Name gesture(Filled(Gestures.States, Random::Int(Gestures.First, Gestures.Last + 1)));
    if (gesture != now || !isOneOfMany) return gesture;
  }
}

// Plays one gesture after the other. Once the token is cancelled one more follows, and then he comes to rest.
Task<> Conversation::Gesticulate(CancelToken token) {
  ++_gesticulating;
  const Finally done{[&] { --_gesticulating; }};
  while (Animator) {
    const Name gesture = PickGesture();
    const auto played = Animator->Play({.Animation = gesture, .LockLayer = true, .IgnoreLocked = true}, Gestures.Layer);
    if (token.Cancelled() || !played->EntranceSuccess()) {
      ComeToRest(played).Detach();
      break;
    }
    co_await played->WaitForExit();
  }
}

// Most people play their idle state in every frame. For the others this function plays it, or they would stand like
// statues.
Task<> Conversation::ComeToRest(Ptr<ITransitionResult> last) {
  if (!co_await last->WaitForExit()) co_return;
  co_await Wait::NextFrame(this);
  const int layer = Gestures.Layer;
  const bool isAtRest = Animator->GetCurrentAnimation(layer) != last->AnimationData().Animation;
  if (!isAtRest) Animator->Play(layer == 0 ? Name("Relax-Idle") : Name("None"), layer);
}

NpcTalk& Conversation::Counter(std::string_view format) const {
  const auto id = Id.Characters();
  fmt::memory_buffer key;  // on the stack, since some callers run in every frame
  fmt::format_to(std::back_inserter(key), fmt::runtime(format), std::string_view(id.data(), id.size()));
  return Facade::Storage->CurrentCharacterStorage().Progress.NpcTalks[std::string_view(key.data(), key.size())];
}

void Conversation::Validate(Checker& check) const {
  auto expectTitle = [&](const LocString& text) {
    check.Expect(bool(Localisation::Text(text.Table, text.Entry)),
                 "is called \"" + std::string(text.Entry.Text()) + "\", which \"Master\" hasn't");
  };
  if (_person) expectTitle(_person->CharacterName());
  if (_person) expectTitle(_person->Role());
  for (const TalkList* list : _lists)
    for (int number = 1; number <= list->_count; ++number)
      check.Expect(bool(Localisation::Text("NPC Talks", Name(list->KeyOf(number)))),
                   "says \"" + list->KeyOf(number) + "\", which \"NPC Talks\" hasn't");
}

TalkList::TalkList(Conversation& speech, std::string_view keys, int count, std::string_view counter)
    : _speech(speech), _keys(keys), _counter(counter), _count(count) {
  speech._lists.push_back(this);
}

std::string TalkList::KeyOf(int number) const { return Filled(_keys, number); }

DialogueEntry TalkList::Next() {
  ObservableProperty<int>& heard = _speech.Counter(_counter).Progress;
  const int number = std::clamp(heard + 1, 1, _count);
  heard += 1;
  return Entry(KeyOf(number));
}

DialogueEntry TalkList::Any() const { return Entry(KeyOf(Random::Int(1, _count + 1))); }

DialogueEntry TalkList::Entry(std::string_view key) {
  if (key.empty()) return {};
  return {LocString("NPC Talks", Name(key)), {LocString("NPC Voices", Name(key))}};
}
