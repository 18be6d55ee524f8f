// The file format of controllers. A kind describes how a group of states behaves. Every state is listed by its name,
// with its kind and its differences from that; nothing is guessed from a name.
//
//   "kinds":  { "strike": { "length": 1.6, "flags": ["attack"], "travel": { "by": [0, 0, 0.5] },
//                           "events": ["0.35 attack", "0.55 hit"], "pose": "slash" } },
//   "states": { "Bite": { "kind": "strike", "events": ["0.5 hit 2"] }, "Neutral Idle": "idle" }
//
// "Bite 0" is "Bite" with left and right exchanged. A controller that extends another one inherits its kinds and
// states, except for those that it lists itself.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/animation_clip.hpp"
#include "engine/data/fields.hpp"
#include "engine/data/members.hpp"

struct EventText {  // "0.55 hit 2": text "hit" and integer 2 at 0.55 s; "0.1 !StepL": function "StepL"
  float Time = 0;
  Name Function = "Ev", Text;
  int Integer = 0;
};

struct MoveText {  // metres a second; each is a number, or ["y", 3.5] for 3.5 times the parameter "y"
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

struct StateText {  // what a state leaves out is taken from its kind
  std::optional<Name> Kind, Clip, Pose, SpeedBy;
  std::optional<float> Length, Speed;
  std::optional<bool> Loop, Placeholder;
  std::optional<std::vector<Name>> Flags;
  std::vector<Name> AddFlags;  // in addition to the kind's flags
  std::optional<MoveText> Move;
  std::optional<ClipRate> Turn;  // degrees a second, to the right
  std::optional<TravelText> Travel;
  std::optional<std::vector<EventText>> Events;
  std::optional<Members<std::vector<Vec2>>> Curves;
  std::optional<std::vector<ExitText>> Next;
  int Layer = 0;  // HasState is true for this layer only, but any layer can play the state. Not taken from the kind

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
  std::vector<ExitText> Next;   // exits from every state of the first layer
  bool RefusesUnknown = false;  // a state that no file lists isn't played at all
  void Describe(Fields& f);
};

// Makes the clip that a state's text describes.
Ptr<AnimationClip> ClipFrom(Name id, const StateText& text, bool isMirrored = false);

bool FitsPattern(std::string_view text, std::string_view pattern);  // "*" stands for any text

void ReadValue(ClipRate& to, const JsonNode& from, DataReader& reader);
void WriteValue(const ClipRate& from, DataWriter& writer);
void ReadValue(EventText& to, const JsonNode& from, DataReader& reader);
void WriteValue(const EventText& from, DataWriter& writer);
