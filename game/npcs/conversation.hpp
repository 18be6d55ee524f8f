// Lets a person talk with the hero: one line each time that the hero asks, with gestures while speaking. The save
// counts the lines that the hero has heard.
//
//   Conversation _speech{this};
//   TalkList _opening{_speech, "Kallia-{0}", 3, "{0}-initial"};
//
//   const Conversation::Line line(_speech, _opening.Next());
//   co_await line.Ended();
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/guid.hpp"
#include "game/save/schema/quests/npc_talks.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

class CharacterAnimator;
class Checker;
class ITransitionResult;
class NpcInteractableBase;
class TalkList;

// The animation states that a speaking person plays in random order. {0} is a number from First to Last.
struct TalkGestures {
  std::string_view States = "Relax-Talk{0}";  // empty: he keeps still
  int First = 1, Last = 8;
  int Layer = 0;
};

enum class LineEnd {
  Heard,    // the hero stayed until it ended, even if a press or another speaker cut it short
  Skipped,  // the hero has asked for the next line, which has begun by now
  Left,     // the hero went away during the line
};

// A member of the person who speaks. A class whose lines are counted lists the Id in its Describe, so that files can
// set it. A class that shows the lines itself also calls ComeFrom, HeroComes and HeroLeaves.
class Conversation : public Entity {
 public:
  template <class Person> explicit Conversation(Person* person, TalkGestures gestures = {})
      : Entity(person), Gestures(gestures) {
    // If the class is no ICharacter itself, another component shows the lines.
    if constexpr (std::derived_from<Person, ICharacter>) _person = person;
  }

  const TalkGestures Gestures;
  Ref<CharacterAnimator> Animator;
  bool KeepsStill = false;  // no gestures with the next lines
  Guid Id;                  // names his counters in the save

  void ComeFrom(NpcInteractableBase& body);  // uses its animator, and ends the line when it dies

  // Shows a line. The destructor ends the gestures, so a routine keeps this object until the line is over. That is safe
  // even if the person was destroyed meanwhile; then only his plain fields can still be used.
  class Line {
   public:
    Line(Conversation& speech, DialogueEntry entry, DialogueOverlay::Options options = {});
    Line(const Line&) = delete;
    ~Line();
    Task<> Ended() const { return _token->WaitForCompletion(); }
    LineEnd HowItEnded() const;

   private:
    Conversation& _speech;
    const CancelSource _own;  // cancelled when the hero leaves, or asks for the next line
    Ptr<DialogueToken> _token;
  };

  bool HeroComes();  // if the person's line still lasts, shows its box again and returns true
  void HeroLeaves();
  bool HasSpoken() const;  // whether this hero has ever heard one of the lines

  Task<> Gesticulate(CancelToken token);
  bool IsGesticulating() const { return _gesticulating > 0; }

  NpcTalk& Counter(std::string_view format) const;  // `format` is like "{0}-end"; {0} is the Id

  void Validate(Checker& check) const;

 private:
  friend class TalkList;
  CancelSource RenewCanceller();
  Name PickGesture() const;
  Task<> ComeToRest(Ptr<ITransitionResult> last);

  Ref<ICharacter> _person;
  std::vector<const TalkList*> _lists;
  CancelSource _canceller;  // ends the gestures
  int _gesticulating = 0;
};

// Lines that follow one another. The last one is repeated.
class TalkList {
 public:
  // `keys` is the format of the keys in "NPC Talks"; {0} is the number of the line, starting at 1. `counter` is the
  // format of the name of their counter in the save; {0} is the person's Id.
  TalkList(Conversation& speech, std::string_view keys, int count, std::string_view counter = "{0}");
  TalkList(const TalkList&) = delete;

  int Count() const { return _count; }
  int Heard() const { return _speech.Counter(_counter).Progress; }  // counts repetitions too
  bool IsOver() const { return Heard() >= _count; }                 // only the last one is left, to be repeated
  DialogueEntry Next();       // counted at once: a line that is broken off counts as heard
  DialogueEntry Any() const;  // a random line; doesn't count it

  static DialogueEntry Entry(std::string_view key);  // the text with this key, and its voice recording if there is one

 private:
  friend class Conversation;
  std::string KeyOf(int number) const;

  Conversation& _speech;
  const std::string_view _keys, _counter;
  const int _count;
};
