/*
 * Reads and writes the texts of controllers and makes clips from them. The Describe methods tie
 * members to the keys of the file, while ReadValue and WriteValue handle rates and events, which
 * have short forms of their own. A state that has a kind needs FillFrom before ClipFrom, because
 * ClipFrom looks at nothing but the text it is given and puts defaults where that is silent.
 */
#include "engine/animation/controller_text.hpp"

#include <charconv>

#include "engine/data/counterparts.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

void MoveText::Describe(Fields& f) {
  f("x", X);
  f("y", Y);
  f("z", Z);
}
void TravelText::Describe(Fields& f) {
  f("by", By);
  f("turn", Turn);
  f("during", During);
}
void ExitText::Describe(Fields& f) {
  f("to", To);
  f("when", When);
  f("after", After);
  f("fade", Fade);
}
void StateText::Describe(Fields& f) {
  f("kind", Kind);
  f("clip", Clip);
  f("length", Length);
  f("loop", Loop);
  f("placeholder", Placeholder);
  f("speed", Speed);
  f("speedBy", SpeedBy);
  f("pose", Pose);
  f("flags", Flags);
  f("addFlags", AddFlags);
  f("move", Move);
  f("turn", Turn);
  f("travel", Travel);
  f("events", Events);
  f("curves", Curves);
  f("next", Next);
  f("layer", Layer);
}
void LayerText::Describe(Fields& f) {
  f("name", Name);
  f("entry", Entry);
  f("copyOf", CopyOf);
  f("additive", Additive);
  f("upperBody", UpperBody);
}
void ControllerText::Describe(Fields& f) {
  f("layers", Layers);
  f("kinds", Kinds);
  f("states", States);
  f("next", Next);
  f("refusesUnknown", RefusesUnknown);
}

void StateText::FillFrom(const StateText& kind) {
  const ValueOps& record = OpsFor<StateText>::Value;
  // Only optional fields that are still empty are copied, so what the state sets itself wins, and
  // Layer is left alone.
  for (auto& field : record.FieldsOf(this).All)
    if (field.Ops->Kind == ValueKind::Optional && field.Ops->Items(field.In(this)).Count == 0)
      CopyValue(field.In(this), field.In(&kind), *field.Ops);
  // Appended even if the state has Flags of its own. A second call would add them again.
  AddFlags.insert(AddFlags.end(), kind.AddFlags.begin(), kind.AddFlags.end());
}

Ptr<AnimationClip> ClipFrom(Name id, const StateText& text, bool isMirrored) {
  auto clip = ::Make<AnimationClip>(id);
  // A missing length counts as 1 s, and zero or negative ones are raised to 0.001.
  clip->Length = std::max(text.Length.value_or(1), 0.001f);
  clip->Loops = text.Loop.value_or(false);
  clip->IsPlaceholder = text.Placeholder.value_or(false);
  clip->IsMirrored = isMirrored;
  // A placeholder ends here, without pose, movement, events or curves, even if the text has some.
  if (clip->IsPlaceholder) return clip;
  clip->Pose = text.Pose.value_or(Name());
  // Mirroring reverses movement along X and turns to the side. In a rate only the factor changes
  // its sign: ["x", 2] becomes -2 times "x".
  const float side = isMirrored ? -1 : 1;
  if (auto& move = text.Move) {
    clip->Move[0] = {move->X.Value * side, move->X.By};
    clip->Move[1] = move->Y;
    clip->Move[2] = move->Z;
  }
  if (auto& turn = text.Turn) clip->Turn = {turn->Value * side, turn->By};
  if (auto& travel = text.Travel) {
    clip->Travel = {travel->By.X * side, travel->By.Y, travel->By.Z};
    clip->TravelTurn = travel->Turn * side;
    // With any other number of values, the clip keeps its own default times.
    if (travel->During.size() == 2) {
      clip->TravelFrom = travel->During[0];
      clip->TravelTo = travel->During[1];
    }
  }
  // An event after the end is moved to it: one at 1.8 s in a clip of 1.6 s is placed at 1.6 s.
  for (auto& event : text.Events.value_or(std::vector<EventText>()))
    clip->Events.push_back({.Function = event.Function,
                            .Text = event.Text,
                            .Integer = event.Integer,
                            .Time = std::min(event.Time, clip->Length)});
  clip->SortEvents();
  if (text.Curves)
    for (auto& [parameter, points] : text.Curves->All) clip->Curves.push_back({parameter, points});
  return clip;
}

bool FitsPattern(std::string_view text, std::string_view pattern) {
  size_t star = pattern.find('*');
  if (star == std::string_view::npos) return text == pattern;
  if (!text.starts_with(pattern.substr(0, star))) return false;
  text.remove_prefix(star);
  pattern.remove_prefix(star + 1);
  // Tries every length for the star, from nothing to the whole rest, and matches further stars by
  // recursion. "Jump*End" fits "JumpEnd" as well as "JumpHighEnd".
  for (size_t from = 0; from <= text.size(); ++from)
    if (FitsPattern(text.substr(from), pattern)) return true;
  return false;
}

void ReadValue(ClipRate& to, const JsonNode& from, DataReader& reader) {
  to = {};
  if (auto fixed = from.Number()) {
    to.Value = float(*fixed);
    return;
  }
  if (from.Kind() != JsonKind::List || from.Count() != 2) {
    reader.Expected("a number, or a parameter and its factor");
    return;
  }
  // The parameter comes first: ["y", 3.5] sets By to "y" and Value to 3.5.
  reader.ReadItems(from, [&](size_t i, const JsonNode& item) {
    if (i)
      reader.Read(to.Value, item);
    else
      reader.Read(to.By, item);
  });
}
void WriteValue(const ClipRate& from, DataWriter& writer) {
  // Without a parameter a plain number is written, the form that ReadValue takes first.
  if (!from.By) {
    writer.Json.Value(from.Value);
    return;
  }
  writer.Json.BeginList().Value(from.By.Text()).Value(from.Value).EndList();
}

void ReadValue(EventText& to, const JsonNode& from, DataReader& reader) {
  to = {};
  constexpr std::string_view expected = "like \"0.55 hit 2\" or \"0.1 !StepL\"";
  auto text = from.Text();
  if (!text) {
    reader.Expected(expected);
    return;
  }
  std::vector<std::string_view> words;
  for (size_t at = 0; at < text->size();) {
    size_t end = std::min(text->find(' ', at), text->size());
    // Skips empty words, so several spaces in a row count as one.
    if (end > at) words.push_back(text->substr(at, end - at));
    at = end + 1;
  }
  auto read = [](std::string_view word, auto& number) {
    // The number must fill the whole word: "2x" is refused, although it starts with one.
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    return error == std::errc() && end == word.data() + word.size();
  };
  // The count is checked first, as the words are used right after it.
  if (words.size() < 2 || words.size() > 3 || !read(words[0], to.Time) || to.Time < 0 ||
      (words.size() == 3 && !read(words[2], to.Integer))) {
    reader.Expected(expected);
    return;
  }
  // Without "!", only Text is set and Function keeps its default.
  if (words[1].starts_with('!'))
    to.Function = Name(words[1].substr(1));
  else
    to.Text = Name(words[1]);
}
void WriteValue(const EventText& from, DataWriter& writer) {
  std::string text =
      fmt::format("{} {}{}", from.Time, from.Text ? "" : "!", (from.Text ? from.Text : from.Function).Text());
  // A zero is left out, since reading gives 0 for a missing integer.
  if (from.Integer) text += fmt::format(" {}", from.Integer);
  writer.Json.Value(text);
}
