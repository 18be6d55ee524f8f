/*
 * Builds a second controller from the source's poses and text, in which states that have to be
 * asked for are placeholders, and a table that tells how to load their real clips. OnLoaded() sets
 * the placeholder flags before it finishes the new controller, and adds references only
 * afterwards, because AddReference() asks that controller for the Id of the state's clip.
 * Validate() works on the source alone and checks the label patterns.
 */
#include "game/animation/lazy/loose_animator_references.hpp"

#include "engine/animation/pose_set.hpp"
#include "engine/assets/derived_asset.hpp"
#include "engine/data/checker.hpp"

REGISTER_TYPE(LooseAnimatorReferences);

namespace {
// A state is entered unasked if it is the entry of a layer, or if an exit of the whole controller,
// of a kind or of another state leads to it.
bool IsEnteredUnasked(const ControllerText& controller, Name state) {
  auto leadsThere = [&](const auto& member) {
    return member.Value.Next && std::ranges::count(*member.Value.Next, state, &ExitText::To) > 0;
  };
  return std::ranges::count(controller.Layers, state, &LayerText::Entry) > 0 ||
         std::ranges::count(controller.Next, state, &ExitText::To) > 0 ||
         std::ranges::any_of(controller.Kinds.All, leadsThere) ||
         std::ranges::any_of(controller.States.All, leadsThere);
}
}  // namespace

void LooseAnimatorReferences::Describe(Fields& f) {
  f("source", _source, Fill::Required);
  f("labels", _labels);
  f("otherwise", _otherwise);
}

void LooseAnimatorReferences::OnLoaded() {
  if (!_source) return;
  OriginAnimatorController = Assets::Create<AnimatorController>(_source->AssetName());
  AnimatorController& origin = *OriginAnimatorController;
  origin.Poses = _source->Poses;
  origin.Text = _source->Text;
  for (auto& [state, text] : origin.Text.States.All) text.Placeholder = !IsEnteredUnasked(_source->Text, state);
  origin.OnLoaded();

  for (const auto& [state, text] : origin.Text.States.All) {
    // The loop above has set this flag for each state.
    if (!*text.Placeholder) continue;
    const std::vector<Name> labels = LabelsFor(state);
    AddReference(text.Layer, state, labels);
    // "Run" also brings "Run 0", with the same labels. If the text has its own "Run 0", that state
    // gets its reference in its own turn, and adding it here would double it. The suffix has to
    // match MirroredState::Suffix.
    if (const Name mirrored(fmt::format("{} 0", state.Text())); !origin.Text.States.Find(mirrored))
      AddReference(text.Layer, mirrored, labels);
  }
}

// Collects every label with a fitting pattern; _otherwise is used only if there is none. The list
// stays empty if that isn't set either.
std::vector<Name> LooseAnimatorReferences::LabelsFor(Name state) const {
  auto fits = [&](const std::string& pattern) { return FitsPattern(state.Text(), pattern); };
  std::vector<Name> labels;
  for (const auto& [label, patterns] : _labels.All)
    if (std::ranges::any_of(patterns, fits)) labels.push_back(label);
  if (labels.empty() && _otherwise) labels.push_back(_otherwise);
  return labels;
}

void LooseAnimatorReferences::AddReference(int layer, Name state, const std::vector<Name>& labels) {
  const auto clip = Assets::Create<AnimationClipAsset>({});
  // The real clip comes from the source, as the new controller has just a placeholder for this
  // state.
  clip->Source = _source.Get();
  clip->Layer = layer;
  clip->State = state;

  const std::string address = fmt::format("{}/{}", AssetName(), state.Text());
  std::vector<std::string> keys;
  for (const Name label : labels) keys.emplace_back(label.Text());
  AddDerivedAsset(Detail::Index(), clip, address, *this, std::move(keys));
  const Name animation = OriginAnimatorController->State(layer, state).Clip->Id;
  References.push_back({layer, state, animation, AssetRef<AnimationClipAsset>(address), labels});
}

void LooseAnimatorReferences::Validate(Checker& check) const {
  if (!_source) return;
  for (const auto& [label, patterns] : _labels.All)
    for (const std::string& pattern : patterns) {
      // Only names in the source's text are tried, so a pattern that fits nothing but an added
      // mirrored state is reported, too.
      auto fits = [&](const auto& state) { return FitsPattern(state.Id.Text(), pattern); };
      check.Expect(std::ranges::any_of(_source->Text.States.All, fits),
                   fmt::format("has no state like \"{}\" for the label \"{}\"", pattern, label.Text()));
    }
}
