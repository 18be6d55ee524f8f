// A controller that starts with placeholders, and takes in the real clips as they are loaded: by state or by label.
#pragma once
#include <unordered_map>
#include <unordered_set>

#include "engine/animation/animator_overrides.hpp"
#include "engine/core/completion_source.hpp"
#include "game/animation/lazy/loose_animator_references.hpp"

class Animator;

// Calls may overlap: a state that is being loaded is waited for, never loaded twice. What has come stays.
class LazyAnimatorOverrideController : public AnimatorOverrides {
 public:
  using Names = std::vector<Name>;
  using ClipAssets = std::vector<Ptr<AnimationClipAsset>>;

  LazyAnimatorOverrideController(Ptr<AnimatorController> controller, Ptr<LooseAnimatorReferences> references);
  static Ptr<LazyAnimatorOverrideController> Of(const Animator& animator);  // none if it plays another kind

  Event<> Rebound;  // after every swap of clips
  int AppliesCount() const { return _appliesCount; }

  // How the clips come. Unless others are set, from the game's assets.
  Callback<Task<ClipAssets>(Name)> LoadLabelAssets;
  Callback<Task<ClipAssets>(std::vector<std::string>)> LoadKeyAssets;  // those with any of the addresses or labels

  bool IsLoaded(Name state) const { return _stateLoaded.contains(state); }
  bool IsPlaceholder(Name animationName) const;
  bool IsLabelLoaded(Name label);  // nothing of it is left to load, or on its way

  static bool HasLabel(const LooseAnimatorReference& reference, Name label);
  Names Labels() const;                             // all that the table knows, by the alphabet
  Names LabelsOf(Name state) const;                 // those that all its clips carry
  Names LabelsCovering(const Names& states) const;  // few and small ones

  // Only this one throws, if a clip can't be had. The others warn, and leave the state for the next try.
  Task<> LoadState(Name state, int layer = -1);  // below 0: on any layer
  Task<> LoadStatesAsync(Names states);
  Task<> LoadAnimationRelatedStates(Names animationNames);
  Task<> LoadLabelAsync(Name label) { return LoadLabelsAsync({label}); }
  Task<> LoadLabelsAsync(Names labels);
  Task<> WhenNoLoadingOperations();

  void Rebind();  // applies the last clip once more

 private:
  using References = std::vector<const LooseAnimatorReference*>;
  struct Batch {
    std::string What;  // for warnings
    std::vector<LooseAnimatorReference> Pending;
    std::vector<Task<>> InFlight;  // loads of others, of states that are wanted too
    Name Label;                    // if it is loaded by one label; else by the keys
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
