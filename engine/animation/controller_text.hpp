// How files write controllers. A kind says how a class of states behaves. Every state is listed by its name, with its
// kind and with what it does differently; nothing is guessed from a name.
//
//   "kinds":  { "strike": { "length": 1.6, "flags": ["attack"], "travel": { "by": [0, 0, 0.5] },
//                           "events": ["0.35 attack", "0.55 hit"], "pose": "slash" } },
//   "states": { "Bite": { "kind": "strike", "events": ["0.5 hit 2"] }, "Neutral Idle": "idle" }
//
// "Bite 0" is "Bite" with left and right exchanged. A controller that extends another keeps its kinds and states,
// unless it has its own of the same name.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/animation_clip.hpp"
#include "engine/data/fields.hpp"
#include "engine/data/members.hpp"

struct EventText {  // "0.55 hit 2" sends the text "hit" with 2; "0.1 !StepL" calls a function by its name
  float Time = 0;
  Name Function = "Ev", Text;
  int Integer = 0;
};

struct MoveText {  // metres a second; each a number, or ["y", 3.5] for so much per unit of a parameter
  ClipRate X, Y, Z;
  void Describe(Fields& f);
};

struct TravelText {
  Vec3 By;                             // metres
  float Turn = 0;                      // degrees, to the right
  std::vector<float> During = {0, 1};  // shares of the length
  void Describe(Fields& f);
};

struct ExitText {  // "when": ["flying", "!landing", "hop=-2"]
  Name To;
  std::vector<std::string> When;
  float After = 0, Fade = 0.2f;
  void Describe(Fields& f);
};

struct StateText {  // what it leaves open is that of its kind
  std::optional<Name> Kind, Clip, Pose, SpeedBy;
  std::optional<float> Length, Speed;
  std::optional<bool> Loop, Placeholder;
  std::optional<std::vector<Name>> Flags;
  std::vector<Name> AddFlags;  // to those of the kind
  std::optional<MoveText> Move;
  std::optional<ClipRate> Turn;  // degrees a second, to the right
  std::optional<TravelText> Travel;
  std::optional<std::vector<EventText>> Events;
  std::optional<Members<std::vector<Vec2>>> Curves;
  std::optional<std::vector<ExitText>> Next;
  int Layer = 0;  // on which the character is known to have it; it can be played on any

  void SetShort(Name kind) { Kind = kind; }  // "Neutral Idle": "idle"
  void Describe(Fields& f);
  void FillFrom(const StateText& kind);
};

struct LayerText {
  ::Name Name, Entry = "None", CopyOf;
  bool Additive = false, UpperBody = false;
  void Describe(Fields& f);
};

struct ControllerText {
  std::vector<LayerText> Layers;
  Members<StateText> Kinds, States;
  std::vector<ExitText> Next;   // from every state of the first layer
  bool RefusesUnknown = false;  // a state that no file lists isn't played at all
  void Describe(Fields& f);
};

// What a state's text says of its clip. Assets that are just a clip describe themselves by a StateText too.
Ptr<AnimationClip> ClipFrom(Name id, const StateText& text, bool isMirrored = false);

bool FitsPattern(std::string_view text, std::string_view pattern);  // "*" stands for any text

void ReadValue(ClipRate& to, const JsonNode& from, DataReader& reader);
void WriteValue(const ClipRate& from, DataWriter& writer);
void ReadValue(EventText& to, const JsonNode& from, DataReader& reader);
void WriteValue(const EventText& from, DataWriter& writer);
