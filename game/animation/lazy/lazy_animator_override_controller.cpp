// Finds out what is loaded, and which labels load the rest.
#include "game/animation/lazy/lazy_animator_override_controller.hpp"

#include "engine/animation/animator.hpp"
#include "game/core/collection_extensions.hpp"

// The indexes built here hold plain pointers into the table's References, so that list must not
// change while this controller lives. _looseAnimatorReferences keeps the table itself alive.
LazyAnimatorOverrideController::LazyAnimatorOverrideController(Ptr<AnimatorController> controller,
                                                               Ptr<LooseAnimatorReferences> references)
    : AnimatorOverrides(std::move(controller)), _looseAnimatorReferences(std::move(references)) {
  for (const auto& clip : Clips()) _originals.emplace(clip->Id, clip.Get());
  for (const LooseAnimatorReference& reference : _looseAnimatorReferences->References) {
    // A reference without a state name can't be found by state, but it still counts towards the
    // sizes of its labels.
    if (reference.StateName) _referencesOf[reference.StateName].push_back(&reference);
    for (const Name label : reference.Labels) ++_labelSizes[label];
  }
}

Ptr<LazyAnimatorOverrideController> LazyAnimatorOverrideController::Of(const Animator& animator) {
  return animator.Controller().As<LazyAnimatorOverrideController>();
}

// The name is that of the base clip, and the answer depends on the clip now in effect for it. A
// name that the controller doesn't have counts as real.
bool LazyAnimatorOverrideController::IsPlaceholder(Name animationName) const {
  const auto base = _originals.find(animationName);
  return base != _originals.end() && InEffect(*base->second).IsPlaceholder;
}

bool LazyAnimatorOverrideController::IsMissing(const LooseAnimatorReference& reference) const {
  return reference.AnimationAssetReference.IsSet() && IsPlaceholder(reference.AnimationName);
}

// The shared empty list lets this return a reference for an unknown state, too.
auto LazyAnimatorOverrideController::ReferencesOf(Name state) const -> const References& {
  static const References none;
  const auto found = _referencesOf.find(state);
  return found == _referencesOf.end() ? none : found->second;
}

// Caches its answer in _stateLoaded once no clip of the state is a placeholder. A state without
// references passes at once.
bool LazyAnimatorOverrideController::MarkIfReal(Name state) {
  if (IsLoaded(state)) return true;
  for (const auto* reference : ReferencesOf(state))
    if (IsPlaceholder(reference->AnimationName)) return false;
  _stateLoaded.insert(state);
  return true;
}

bool LazyAnimatorOverrideController::HasLabel(const LooseAnimatorReference& reference, Name label) {
  return Contains(reference.Labels, label);
}

auto LazyAnimatorOverrideController::Labels() const -> Names {
  Names labels;
  for (const auto& [label, size] : _labelSizes) labels.push_back(label);
  // The map has no order of its own.
  std::ranges::sort(labels);
  return labels;
}

auto LazyAnimatorOverrideController::LabelsOf(Name state) const -> Names {
  const References& references = ReferencesOf(state);
  Names common;
  if (references.empty()) return common;
  // Clips labelled {a, b} and {b, c} give {b}. The result is empty if they share no label.
  for (const Name label : references.front()->Labels)
    if (std::ranges::all_of(references, [&](const auto* reference) { return HasLabel(*reference, label); }))
      AddUnique(common, label);
  return common;
}

// First takes the labels of states that have only one, since these are needed in any case.
auto LazyAnimatorOverrideController::LabelsCovering(const Names& states) const -> Names {
  std::vector<Names> choices;
  for (const Name state : states) choices.push_back(LabelsOf(state));

  Names covering;
  for (const Names& labels : choices)
    if (labels.size() == 1) AddUnique(covering, labels.front());
  auto isChosen = [&](Name label) { return Contains(covering, label); };
  auto sizeThenName = [&](Name label) { return std::pair(_labelSizes.at(label), label); };
  // Takes the smallest label, by number of references, for states not covered so far. If a has 5,
  // b 2 and c 1, the states {a}, {a, b} and {b, c} give a, nothing more, then c. States without a
  // common label add nothing, so they stay uncovered.
  for (const Names& labels : choices)
    if (labels.size() > 1 && std::ranges::none_of(labels, isChosen))
      covering.push_back(std::ranges::min(labels, {}, sizeThenName));
  return covering;
}
