// How a LazyAnimatorOverrideController loads its clips.
#include <fmt/ranges.h>

#include "engine/core/task_groups.hpp"
#include "game/animation/lazy/lazy_animator_override_controller.hpp"
#include "game/core/collection_extensions.hpp"

namespace {
std::vector<std::string> KeysOf(std::span<const LooseAnimatorReference> references) {
  std::vector<std::string> keys;
  // References that share an asset yield its key once.
  for (const auto& reference : references) AddUnique(keys, reference.AnimationAssetReference.Key());
  return keys;
}

// Drops empty names as well as repeated ones, and keeps the order.
std::vector<Name> DistinctNames(const std::vector<Name>& names) {
  std::vector<Name> distinct;
  for (const Name name : names)
    if (name) AddUnique(distinct, name);
  return distinct;
}
}  // namespace

// Collects what has to be loaded for the wanted references. A state is included only if all its missing clips are
// wanted.
auto LazyAnimatorOverrideController::Pending(FunctionRef<bool(const LooseAnimatorReference&)> wanted) -> Batch {
  Batch batch;
  std::unordered_set<Name> seen;
  for (const LooseAnimatorReference& first : _looseAnimatorReferences->References) {
    const Name state = first.StateName;
    // The state is noted as seen only after the other tests, so if its first reference isn't
    // wanted, a later one can still bring it in.
    if (!state || IsLoaded(state) || !wanted(first) || !seen.insert(state).second) continue;
    // A state that is already being loaded is waited for instead of being requested twice.
    if (const auto loading = _stateLoading.find(state); loading != _stateLoading.end()) {
      batch.InFlight.push_back(loading->second.Task());
      continue;
    }
    const References& references = ReferencesOf(state);
    auto isLeftOut = [&](const auto* reference) { return IsMissing(*reference) && !wanted(*reference); };
    // If a state lacks two clips and only one is wanted, it is skipped, since it would still lack
    // the other.
    if (MarkIfReal(state) || std::ranges::any_of(references, isLeftOut)) continue;
    for (const auto* reference : references)
      if (IsMissing(*reference)) batch.Pending.push_back(*reference);
  }
  return batch;
}

// States that are still loading count as not loaded. A state that Pending leaves out, because only
// some of its missing clips have the label, doesn't count against it.
bool LazyAnimatorOverrideController::IsLabelLoaded(Name label) {
  const Batch batch = Pending([&](const LooseAnimatorReference& reference) { return HasLabel(reference, label); });
  return batch.Pending.empty() && batch.InFlight.empty();
}

Task<> LazyAnimatorOverrideController::LoadStatesAsync(Names states) {
  states = DistinctNames(states);
  // The test looks only at the state, so the missing clips of a state are wanted together and none
  // is left out.
  Batch batch = Pending([&](const LooseAnimatorReference& reference) { return Contains(states, reference.StateName); });
  batch.What = fmt::format("{} states", states.size());
  batch.Keys = KeysOf(batch.Pending);
  return LoadBatchAsync(std::move(batch));
}

// Loads the states whole, so clips that aren't named here may come along. A state that is found
// twice is reduced to one by LoadStatesAsync.
Task<> LazyAnimatorOverrideController::LoadAnimationRelatedStates(Names animationNames) {
  Names states;
  for (const LooseAnimatorReference& reference : _looseAnimatorReferences->References)
    if (Contains(animationNames, reference.AnimationName)) states.push_back(reference.StateName);
  return LoadStatesAsync(std::move(states));
}

Task<> LazyAnimatorOverrideController::LoadLabelsAsync(Names labels) {
  labels = DistinctNames(labels);
  Batch batch = Pending([&](const LooseAnimatorReference& reference) {
    return std::ranges::any_of(labels, [&](Name label) { return HasLabel(reference, label); });
  });
  // Requests only the labels that a pending clip has. If nothing is pending, there are no keys,
  // and LoadPendingAsync returns at once.
  for (const Name label : labels)
    if (std::ranges::any_of(batch.Pending, [&](const auto& reference) { return HasLabel(reference, label); }))
      batch.Keys.emplace_back(label.Text());
  // A single label is noted as such, which lets LoadPendingAsync use LoadLabelAssets; several go
  // the way of ordinary keys.
  if (batch.Keys.size() == 1) batch.Label = Name(batch.Keys.front());
  batch.What = fmt::format("{}", fmt::join(batch.Keys, " + "));
  return LoadBatchAsync(std::move(batch));
}

Task<> LazyAnimatorOverrideController::LoadBatchAsync(Batch batch) {
  // Taken out first, because the batch is moved away in the next step. The task ends when its own
  // load and those begun earlier are done.
  const std::vector<Task<>> inFlight = std::move(batch.InFlight);
  co_await LoadPendingAsync(std::move(batch));
  for (const Task<>& load : inFlight) co_await load;
}

// Marks the states as being loaded until the result is destroyed. Calls that wait for that are woken after the marks
// are removed.
Finally<std::function<void()>> LazyAnimatorOverrideController::HoldAsLoading(Names states) {
  const CompletionSource<> completer(this);
  for (const Name state : states) _stateLoading.insert_or_assign(state, completer);
  return {[this, completer] {
    // Removes only the entries that still have this completer: if another load has replaced the
    // mark of a state, that mark stays.
    std::erase_if(_stateLoading, [&](const auto& entry) { return entry.second == completer; });
    completer.TrySet();
  }};
}

Task<> LazyAnimatorOverrideController::LoadPendingAsync(Batch batch) {
  if (batch.Pending.empty()) co_return;
  Names states;
  for (const auto& reference : batch.Pending) AddUnique(states, reference.StateName);
  // Lives until the coroutine ends, so whoever waits for these states is woken after the clips are
  // applied, and also after a failure.
  const auto loading = HoldAsLoading(states);
  // A failure is logged and not passed on, so callers must check the states themselves, as
  // LoadState does with MarkIfReal.
  try {
    Task<ClipAssets> load;
    // A loader that is set takes the place of Assets::LoadAny. A label without its loader still
    // works as a key, since LoadLabelsAsync also puts its text into Keys.
    if (batch.Label && LoadLabelAssets)
      load = LoadLabelAssets(batch.Label);
    else if (!batch.Label && LoadKeyAssets)
      load = LoadKeyAssets(batch.Keys);
    else
      load = Assets::LoadAny<AnimationClipAsset>(batch.Keys).Wait();
    const ClipAssets assets = co_await load;
    ApplyOverrides(batch, assets);
    for (const Name state : states)
      if (!MarkIfReal(state)) WarnOfPlaceholders(state, batch.What);
  } catch (const std::exception& error) { Log::Exception(error); }
}

void LazyAnimatorOverrideController::ApplyOverrides(const Batch& batch, const ClipAssets& assets) {
  std::unordered_map<Name, Ptr<AnimationClip>> clips;
  // The null entries list the names that are wanted. A label may bring further clips, which are
  // ignored, and a name that stays null leaves its pair as it was.
  for (const auto& reference : batch.Pending) clips.emplace(reference.AnimationName, nullptr);
  for (const auto& asset : assets)
    if (asset && asset->Clip && clips.contains(asset->Clip->Id)) clips[asset->Clip->Id] = asset->Clip;

  bool hasSwapped = false;
  ListPairs(_overrides);
  for (ClipPair& pair : _overrides) {
    const auto clip = clips.find(pair.Base->Id);
    if (clip == clips.end() || !clip->second) continue;
    pair.Override = clip->second;
    _lastApplied = clip->first;
    hasSwapped = true;
  }
  // Without a new clip nothing is applied, the count stays, and Rebound isn't raised.
  if (!hasSwapped) return;
  Apply(_overrides);
  NoteApplied();
}

void LazyAnimatorOverrideController::NoteApplied() {
  // Counted before the event, so that its handlers see the new number.
  ++_appliesCount;
  Rebound.RaiseGuarded();
}

void LazyAnimatorOverrideController::WarnOfPlaceholders(Name state, std::string_view what) const {
  std::vector<std::string_view> missing;
  for (const auto* reference : ReferencesOf(state))
    if (IsPlaceholder(reference->AnimationName)) missing.push_back(reference->AnimationName.Text());
  Log::Warning("[anim-load] '{}' stays on its placeholder: no clip {} under {}", state.Text(), fmt::join(missing, ", "),
               what);
}

// Tries all missing clips as one batch, then the remaining ones singly. A negative layer means all
// layers. The wait is a loop because another caller that was woken earlier may have marked the
// state again.
Task<> LazyAnimatorOverrideController::LoadState(Name state, int layer) {
  if (!state) co_return;
  while (_stateLoading.contains(state)) co_await _stateLoading.at(state).Task();
  if (MarkIfReal(state)) co_return;

  Batch batch{.What = std::string(state.Text())};
  for (const auto* reference : ReferencesOf(state))
    if ((layer < 0 || layer == reference->Layer) && IsMissing(*reference)) batch.Pending.push_back(*reference);
  batch.Keys = KeysOf(batch.Pending);
  co_await LoadPendingAsync(batch);
  // While the batch was loading, others may have waited for this state and have begun a load of
  // their own by now; it is then left to them.
  if (MarkIfReal(state) || _stateLoading.contains(state)) co_return;

  // Loads each missing clip by its own reference, which works even if the clip isn't named like its placeholder.
  const auto loading = HoldAsLoading({state});
  std::vector<Task<>> loads;
  // Skips the clips that the batch has already put in place. The others are started together and
  // awaited as a group.
  for (const LooseAnimatorReference& reference : batch.Pending)
    if (IsPlaceholder(reference.AnimationName)) loads.push_back(LoadOneAsync(reference));
  co_await WhenAll(std::move(loads));
  MarkIfReal(state);  // it may still lack the clips of other layers
}

// Takes a copy of the reference, so the coroutine doesn't depend on the caller's list.
Task<> LazyAnimatorOverrideController::LoadOneAsync(LooseAnimatorReference reference) {
  const auto load = reference.AnimationAssetReference.Load();
  Ptr<AnimationClipAsset> asset;
  try {
    asset = co_await load.Wait();
  } catch (const std::exception& error) { Log::Warning("[anim-load] {}", error.what()); }
  // Throws where LoadPendingAsync would log, after an error of the load itself has been logged.
  if (!asset || !asset->Clip)
    throw std::logic_error(fmt::format("No animation clip behind '{}' (state '{}')", reference.AnimationName.Text(),
                                       reference.StateName.Text()));
  // Stored under the name of the placeholder, not that of the clip, so the two may differ.
  // ApplyOverrides, in contrast, matches by the clip's own name.
  Set(reference.AnimationName, asset->Clip);
  _lastApplied = reference.AnimationName;
  NoteApplied();
}

// Looks at the map afresh after each wait, since loads may have ended or begun in the meantime.
Task<> LazyAnimatorOverrideController::WhenNoLoadingOperations() {
  while (!_stateLoading.empty()) co_await _stateLoading.begin()->second.Task();
}

// Applies the pairs again and raises Rebound, but doesn't raise the count as NoteApplied does.
// Before the first clip is applied, it does nothing.
void LazyAnimatorOverrideController::Rebind() {
  if (!_lastApplied) return;
  ListPairs(_overrides);
  Apply(_overrides);
  Rebound.RaiseGuarded();
}
