/*
 * Turns the text of a controller into layers, exits, states and clips. OnLoaded rebuilds
 * everything and requests each listed state once. State looks a state up by name and lets Make
 * build a missing one, which merges the text with its kind through TextOf and gets a clip from
 * ClipOf. Because of this, const calls can still add to _made, _states and _clips. If Root is
 * another controller, HasState and State forward to it, so the root's tables are the ones in use.
 */
#include "engine/animation/animator_controller.hpp"

#include <charconv>

#include "engine/animation/pose_set.hpp"
#include "engine/animation/state_flag.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(AnimatorController);

namespace {
// The state "Bite 0" is "Bite" with left and right exchanged. The kind of a state can have this mark, too.
constexpr std::string_view mirrorMark = " 0";

bool IsMarked(Name name) { return name.Text().ends_with(mirrorMark); }
Name WithoutMark(Name name) {
  const std::string_view text = name.Text();
  return IsMarked(name) ? Name(text.substr(0, text.size() - mirrorMark.size())) : name;
}

// "!Armed" becomes Wanted = false, and "Mode=3" becomes Parameter "Mode" with IsExact and Value 3.
// The number is read before the word is cut at "="; if it can't be read, Value stays 0.
StateExit ExitFrom(const ExitText& text) {
  StateExit exit{.To = text.To, .After = text.After, .Fade = text.Fade};
  for (std::string_view word : text.When) {
    StateExit::Condition condition;
    if (word.starts_with('!')) {
      condition.Wanted = false;
      word.remove_prefix(1);
    }
    if (size_t equal = word.find('='); equal != std::string_view::npos) {
      condition.IsExact = true;
      std::from_chars(word.data() + equal + 1, word.data() + word.size(), condition.Value);
      word = word.substr(0, equal);
    }
    condition.Parameter = Name(word);
    exit.When.push_back(condition);
  }
  return exit;
}
}  // namespace

AnimatorController::AnimatorController() = default;
AnimatorController::~AnimatorController() = default;

void AnimatorController::Describe(Fields& f) {
  f("poses", Poses);
  Text.Describe(f);
}

void AnimatorController::OnLoaded() {
  _layers.clear();
  _exits.clear();
  _made.clear();
  _states.clear();
  _clips.clear();
  for (auto& text : Text.Layers) {
    AnimatorLayer layer{text.Name, text.Entry, -1, text.Additive, text.UpperBody};
    // Finds only layers listed before this one; otherwise CopyOf stays -1.
    for (size_t i = 0; i < _layers.size(); ++i)
      if (text.CopyOf && _layers[i].Name == text.CopyOf) layer.CopyOf = int(i);
    _layers.push_back(layer);
  }
  // At least one layer must exist, as the clamp below needs an upper bound of 0 or more.
  if (_layers.empty()) _layers.push_back({"Base", "Entry"});
  _made.resize(_layers.size());
  for (auto& text : Text.Next) _exits.push_back(ExitFrom(text));
  // Needs _made at its full size. Making the listed states now puts their clips in _clips from the
  // start. With two layers, a state on layer 5 goes to layer 1.
  for (auto& [id, text] : Text.States.All) State(std::clamp(text.Layer, 0, int(_layers.size()) - 1), id);
}

std::optional<StateText> AnimatorController::TextOf(Name state) const {
  const StateText* listed = Text.States.Find(state);
  if (!listed) return std::nullopt;
  StateText text = *listed;
  // Taking Kind out leaves room for FillFrom to bring the kind's own kind, which the next round
  // follows. The limit ends a circle of kinds.
  for (int depth = 0; text.Kind && depth < 8; ++depth)  // a kind may build on another
    if (auto* kind = Text.Kinds.Find(WithoutMark(*std::exchange(text.Kind, std::nullopt)))) text.FillFrom(*kind);
  return text;
}

void AnimatorController::Validate(Checker& check) const {
  auto knows = [&](std::string_view what, std::optional<Name> kind) {
    check.Expect(!kind || Text.Kinds.Find(*kind),
                 fmt::format("has no kind \"{}\", which \"{}\" is of", kind.value_or(Name()).Text(), what));
  };
  const std::string among = Poses ? " among the " + Poses->AssetName() : "";
  for (auto& [id, kind] : Text.Kinds.All) knows(id.Text(), kind.Kind);
  for (auto& [id, state] : Text.States.All) {
    knows(id.Text(), state.Kind.transform(&WithoutMark));
    const StateText whole = TextOf(id).value_or(state);
    check.Expect(!whole.Pose || (Poses && Poses->Has(*whole.Pose)),
                 fmt::format("has no pose \"{}\" for \"{}\"{}", whole.Pose.value_or(Name()).Text(), id.Text(), among));
    for (auto& event : whole.Events.value_or(std::vector<EventText>()))
      check.Expect(event.Time <= whole.Length.value_or(1),
                   fmt::format("has an event of \"{}\" after its end, at {} s", id.Text(), event.Time));
  }
}

Name AnimatorController::ShortNameOn(int layer, Name state) const {
  std::string_view text = state.Text(), path = _layers[size_t(layer)].Name.Text();
  // "Base.Run" becomes "Run" on layer "Base" and stays whole on a layer of another name. The size
  // test keeps text[path.size()] in range.
  bool isPath = text.size() > path.size() && text.starts_with(path) && text[path.size()] == '.';
  return isPath ? Name(text.substr(path.size() + 1)) : state;
}

bool AnimatorController::HasState(int layer, Name state) const {
  if (&Root() != this) return Root().HasState(layer, state);
  if (layer < 0 || layer >= int(_layers.size()) || !state) return false;
  state = ShortNameOn(layer, state);
  const StateText* text = Text.States.Find(state);
  if (!text) text = Text.States.Find(WithoutMark(state));
  return text && text->Layer == layer;
}

const AnimatorState& AnimatorController::State(int layer, Name state) const {
  if (&Root() != this) return Root().State(layer, state);
  auto& made = _made.at(size_t(layer));
  if (auto found = made.find(state); found != made.end()) return *found->second;
  Name shortName = ShortNameOn(layer, state);
  if (auto found = made.find(shortName); found != made.end()) return *found->second;
  AnimatorState& fresh = Make(layer, shortName);
  // Both names lead to the same state. The pointer stays valid because a deque doesn't move its
  // elements when it grows at the end.
  made[fresh.ShortName] = made[fresh.FullPath] = &fresh;
  return fresh;
}

AnimatorState& AnimatorController::Make(int layer, Name state) const {
  const bool isListed = Text.States.Find(state);
  const Name listed = isListed ? state : WithoutMark(state);
  std::optional<StateText> text = TextOf(listed);
  bool isMirrored = false, isUnknown = false;
  if (text) {
    const std::optional<Name> kind = Text.States.Find(listed)->Kind;
    // Two mirrorings cancel out: an unlisted "Bite 0" is mirrored if "Bite" has the kind "Attack",
    // but not if that kind is "Attack 0".
    isMirrored = (listed != state) != (kind && IsMarked(*kind));
  }
  // Names the clip: a listed state has the same clip on every layer, and a mirrored clip has a name of its own.
  if (text && !text->Clip)
    text->Clip = state;
  else if (isMirrored)
    text->Clip = Name(fmt::format("{}{}", text->Clip->Text(), mirrorMark));
  if (!text) {
    text.emplace();
    // The first layer's entry state loops the "idle" kind if there is one. "None" and the entry
    // states of other layers stay empty, but don't count as unknown.
    const bool isEntry = state == _layers[size_t(layer)].Entry;
    if (isEntry && layer == 0) {
      if (auto* idle = Text.Kinds.Find("idle")) *text = *idle;
      text->Loop = true;
    } else if (!isEntry && state != "None") {
      isUnknown = true;
    }
  }
  AnimatorState& made = _states.emplace_back();
  made.ShortName = state;
  made.IsUnknown = isUnknown;
  made.IsRefused = isUnknown && Text.RefusesUnknown;
  made.FullPath = Name(fmt::format("{}.{}", _layers[size_t(layer)].Name.Text(), state.Text()));
  made.Speed = text->Speed.value_or(1);
  made.SpeedBy = text->SpeedBy.value_or(Name());
  made.Clip = ClipOf(text->Clip.value_or(state), *text, isMirrored);
  for (auto& exit : text->Next.value_or(std::vector<ExitText>())) made.Exits.push_back(ExitFrom(exit));
  std::vector<Name> flags = text->Flags.value_or(std::vector<Name>());
  flags.insert(flags.end(), text->AddFlags.begin(), text->AddFlags.end());
  for (Name flag : flags) made.Behaviours.push_back(std::make_unique<StateFlag>(flag));
  return made;
}

Ptr<AnimationClip> AnimatorController::ClipOf(Name id, const StateText& text, bool isMirrored) const {
  // Make sets Clip for every listed state. An unlisted one without a clip skips the search, so it
  // can't pick up another state's clip of the same name. A shared clip is built from the text of
  // the state that asked first.
  if (text.Clip)  // states may share a clip
    for (auto& clip : _clips)
      if (clip->Id == id && clip->IsMirrored == isMirrored) return clip;
  return _clips.emplace_back(ClipFrom(id, text, isMirrored));
}
