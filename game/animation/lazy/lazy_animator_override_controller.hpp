// An animator controller that starts with placeholder clips. The real clips are loaded later, by state or by label, and
// replace them.
#pragma once
#include <unordered_map>
#include <unordered_set>

#include "engine/animation/animator_overrides.hpp"
#include "engine/core/completion_source.hpp"
#include "game/animation/lazy/loose_animator_references.hpp"

class Animator;

// Calls may overlap: a state that is being loaded is waited for, never loaded twice. Loaded clips are never unloaded.
class LazyAnimatorOverrideController : public AnimatorOverrides {
 public:
  using Names = std::vector<Name>;
  using ClipAssets = std::vector<Ptr<AnimationClipAsset>>;

  LazyAnimatorOverrideController(Ptr<AnimatorController> controller, Ptr<LooseAnimatorReferences> references);
  static Ptr<LazyAnimatorOverrideController> Of(const Animator& animator);  // null for other types of controllers

  Event<> Rebound;  // after every swap of clips
  int AppliesCount() const { return _appliesCount; }

  // How clips are loaded: by default from the game's assets.
  Callback<Task<ClipAssets>(Name)> LoadLabelAssets;
  Callback<Task<ClipAssets>(std::vector<std::string>)> LoadKeyAssets;  // those with any of the addresses or labels

  bool IsLoaded(Name state) const { return _stateLoaded.contains(state); }
  bool IsPlaceholder(Name animationName) const;
  bool IsLabelLoaded(Name label);  // whether there is nothing left to load by it

  static bool HasLabel(const LooseAnimatorReference& reference, Name label);
  Names Labels() const;                             // all labels in the table, sorted
  Names LabelsOf(Name state) const;                 // the labels that all clips of the state have
  Names LabelsCovering(const Names& states) const;  // a few small labels that together load all these states

  // Only LoadState throws if a clip can't be loaded. The others only log it, and later calls try the state again.
  Task<> LoadState(Name state, int layer = -1);  // -1: clips of all layers
  Task<> LoadStatesAsync(Names states);
  Task<> LoadAnimationRelatedStates(Names animationNames);
  Task<> LoadLabelAsync(Name label) { return LoadLabelsAsync({label}); }
  Task<> LoadLabelsAsync(Names labels);
  Task<> WhenNoLoadingOperations();

  void Rebind();  // applies all clips once more

 private:
  using References = std::vector<const LooseAnimatorReference*>;
  struct Batch {
    std::string What;  // for warnings
    std::vector<LooseAnimatorReference> Pending;
    std::vector<Task<>> InFlight;  // loads of wanted states that other calls have started
    Name Label;                    // set if a single label loads the batch; it is in Keys, too
    std::vector<std::string> Keys;
  };

  const References& ReferencesOf(Name state) const;
  bool IsMissing(const LooseAnimatorReference& reference) const;  // loadable, and still a placeholder
  bool MarkIfReal(Name state);

  Batch Pending(FunctionRef<bool(const LooseAnimatorReference&)> wanted);
  Task<> LoadBatchAsync(Batch batch);
  Task<> LoadPendingAsync(Batch batch);
  Task<> LoadOneAsync(LooseAnimatorReference reference);
  void ApplyOverrides(const Batch& batch, const ClipAssets& assets);
  void WarnOfPlaceholders(Name state, std::string_view what) const;
  void NoteApplied();
  Finally<std::function<void()>> HoldAsLoading(Names states);

  Ptr<LooseAnimatorReferences> _looseAnimatorReferences;
  std::unordered_set<Name> _stateLoaded;
  std::unordered_map<Name, CompletionSource<>> _stateLoading;
  std::unordered_map<Name, const AnimationClip*> _originals;
  std::unordered_map<Name, References> _referencesOf;
  std::unordered_map<Name, int> _labelSizes;
  std::vector<ClipPair> _overrides;
  Name _lastApplied;
  int _appliesCount = 0;
};
