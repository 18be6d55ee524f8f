// How a person talks with the hero: a line each time he is asked, with gestures while he says it. The save counts what
// the hero has heard.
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

// One of these states after the other.
struct TalkGestures {
  std::string_view States = "Relax-Talk{0}";  // none: he keeps still
  int First = 1, Last = 8;
  int Layer = 0;
};

enum class LineEnd {
  Heard,    // to its end, by a hero who stayed
  Skipped,  // he asked for the next one, which has begun by now
  Left,     // he went away meanwhile
};

// A member of whoever speaks. He calls HeroComes and HeroLeaves, gives the animator, and lets files
// set the Id.
class Conversation : public Entity {
 public:
  template <class Person> explicit Conversation(Person* person, TalkGestures gestures = {})
      : Entity(person), Gestures(gestures) {
    if constexpr (std::derived_from<Person, ICharacter>) _person = person;  // else another one shows his lines
  }

  const TalkGestures Gestures;
  Ref<CharacterAnimator> Animator;
  bool KeepsStill = false;  // no gestures with the next lines
  Guid Id;                  // by which the save knows him

  void ComeFrom(NpcInteractableBase& body);  // with its gestures, and for as long as it lives

  // From when the line is shown until this goes out of scope, which a routine does once the line is over. The line ends
  // well however it ends, also when the person has gone meanwhile: then only his plain fields can still be used.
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

  bool HeroComes();  // whether he hears the rest of a line
  void HeroLeaves();
  bool HasSpoken() const;  // ever, with this hero

  Task<> Gesticulate(CancelToken token);
  bool IsGesticulating() const { return _gesticulating > 0; }

  NpcTalk& Counter(std::string_view format) const;  // "{0}-end", where {0} is the Id

  void Validate(Checker& check) const;

 private:
  friend class TalkList;
  CancelSource RenewCanceller();
  Name PickGesture() const;
  Task<> ComeToRest(Ptr<ITransitionResult> last);

  Ref<ICharacter> _person;
  std::vector<const TalkList*> _lists;
  CancelSource _canceller;  // of the gestures
  int _gesticulating = 0;
};

// Lines that follow one another. The last one is repeated.
class TalkList {
 public:
  // `keys` are those of "NPC Talks", where {0} is the number of the line, from 1 on.
  TalkList(Conversation& speech, std::string_view keys, int count, std::string_view counter = "{0}");
  TalkList(const TalkList&) = delete;

  int Count() const { return _count; }
  int Heard() const { return _speech.Counter(_counter).Progress; }  // also counts repetitions
  bool IsOver() const { return Heard() >= _count; }                 // nothing is left but to repeat the last one
  DialogueEntry Next();       // counts at once, so a line that is broken off is heard too
  DialogueEntry Any() const;  // counts nothing

  static DialogueEntry Entry(std::string_view key);  // of a text, and of its voice if it has one

 private:
  friend class Conversation;
  std::string KeyOf(int number) const;

  Conversation& _speech;
  const std::string_view _keys, _counter;
  const int _count;
};
