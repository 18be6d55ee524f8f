/*
 * Chooses objectives for the stages of a floor by weighted draws that the stage seeds make
 * repeatable. PickFloor takes the stages in the given order and picks Exploration, Trial and Clear
 * in turn, since each later pick avoids what the earlier ones took. For each draw, Candidates
 * keeps the specs that Evaluate finds eligible, Draw chooses one by weight, and Pick copies it
 * into the result. The sets of used groups and ids pass from stage to stage, so a stage's picks
 * also depend on the stages before it.
 */
#include "game/dungeons/logic/plan/objective_picker.hpp"

#include <algorithm>
#include <cmath>

#include "engine/math/scalar.hpp"
#include "game/dungeons/logic/dungeon_seeds.hpp"

namespace {
using Names = std::set<std::string, std::less<>>;

// Steps below 1 give whole numbers. With step 15, 121 becomes 135.
int CeilTo(double value, int step) { return ToWhole(step < 1 ? std::ceil(value) : std::ceil(value / step) * step); }

// Rounds halves away from zero.
int RoundTo(double value, int step) { return ToWhole(step < 2 ? std::round(value) : std::round(value / step) * step); }

// The maximum is applied last, so it wins if the two bounds contradict each other.
int ClampTime(int seconds, const ObjectiveSpec& spec) {
  if (spec.MinValue > 0) seconds = std::max(seconds, spec.MinValue);
  if (spec.MaxValue > 0) seconds = std::min(seconds, spec.MaxValue);
  return seconds;
}

bool HasSource(const StageFacts& facts, DungeonElement element, int oneShots) {
  return facts.RepeatableElementSources[size_t(element)] > 0 ||
         facts.OneShotElementSources[size_t(element)] >= oneShots;
}

// A source that works only once serves one kill.
int ElementTarget(const ObjectiveSpec& spec, const StageFacts& facts, int floor, DungeonElement element) {
  // With a target of 5 and three one-shot sources this gives 3, but a single repeatable source
  // keeps it at 5.
  int target = ObjectiveSpec::PerFloor(spec.Target, floor);
  if (facts.RepeatableElementSources[size_t(element)] > 0) return target;
  return std::min(target, facts.OneShotElementSources[size_t(element)]);
}

// Lists the usable elements in the fixed order below, not in the spec's, so the order in content
// doesn't affect which one an index drawn later stands for. The target is provisional: PickSlot
// and Make replace it through ElementTarget once the element is known.
EligibilityResult EvaluateElements(const ObjectiveSpec& spec, const StageFacts& facts, int floor) {
  using enum DungeonElement;
  EligibilityResult result;
  for (DungeonElement element : {Air, Cold, Earth, Lightning, Fire, Poison, Water})
    if (std::ranges::find(spec.Elements, element) != spec.Elements.end() && HasSource(facts, element, spec.MinTarget))
      result.Elements.push_back(element);
  result.Eligible = !result.Elements.empty();
  result.Target = ObjectiveSpec::PerFloor(spec.Target, floor);
  result.Second = ObjectiveSpec::PerFloor(spec.Second, floor);
  return result;
}

// A listed target is a lower bound: with target 10, factor 0.5, step 5 and a fact of 37, 18.5 is
// rounded to 20, which wins over 10. With only a factor, the result is treated as a time, rounded
// up and bounded. With neither, it is the fact itself.
int TargetFromFact(const ObjectiveSpec& spec, int fact, int floor) {
  double scaled = ObjectiveSpec::PerFloor(spec.Factor, floor) * fact;
  if (!spec.Target.empty()) return std::max(ObjectiveSpec::PerFloor(spec.Target, floor), RoundTo(scaled, spec.RoundTo));
  return spec.Factor.empty() ? fact : ClampTime(CeilTo(scaled, spec.RoundTo), spec);
}

// Returns nullopt if the target derived from the stage is above the objective's maximum.
std::optional<int> TargetFor(const ObjectiveSpec& spec, const StageFacts& facts, int floor) {
  // A time from a count goes before TargetFact and ignores MaxTarget. 60 seconds plus 5 for each
  // of 12 make 120; factor 1.1 and step 15 turn that into 135.
  if (const CountTimeRule& time = spec.TimeFromCount; time.IsSet()) {
    double seconds = time.BaseSeconds + time.SecondsPerCount * facts.Get(time.CountFact);
    return ClampTime(CeilTo(seconds * ObjectiveSpec::PerFloor(spec.Factor, floor), spec.RoundTo), spec);
  }
  if (spec.TargetFact == StageFact::None) return ObjectiveSpec::PerFloor(spec.Target, floor);
  int target = TargetFromFact(spec, facts.Get(spec.TargetFact), floor);
  // The list has to be checked for being empty, because PerFloor would then give 0 and every
  // positive target would be refused.
  if (!spec.MaxTarget.empty() && target > ObjectiveSpec::PerFloor(spec.MaxTarget, floor)) return std::nullopt;
  return target;
}

// Points into the pool without owning the spec, so the pool must outlive it.
struct Candidate {
  const ObjectiveSpec* Spec = nullptr;
  EligibilityResult Result;
};

// Sorting by id makes the draws independent of the order in the pool. Specs with equal ids keep
// their order, as their addresses in the vector decide.
std::vector<const ObjectiveSpec*> Sorted(const std::vector<ObjectiveSpec>& specs) {
  std::vector<const ObjectiveSpec*> sorted;
  for (const ObjectiveSpec& spec : specs) sorted.push_back(&spec);
  std::ranges::sort(sorted, {}, [](const ObjectiveSpec* spec) { return std::pair(std::string_view(spec->Id), spec); });
  return sorted;
}

// Returns the specs that suit the stage and pass the test. Those whose `name` is in `used` are left out, unless none
// would remain.
std::vector<Candidate> Candidates(std::span<const ObjectiveSpec* const> specs, const StageFacts& facts, int floor,
                                  const Names& used, std::string ObjectiveSpec::* name, auto&& passes) {
  std::vector<Candidate> candidates;
  for (const ObjectiveSpec* spec : specs) {
    // Unlike the check for used names below, this test is strict: a spec that fails it stays out
    // even if nothing else remains.
    if (!passes(*spec)) continue;
    EligibilityResult result = ObjectivePicker::Evaluate(*spec, facts, floor);
    if (result.Eligible) candidates.push_back({spec, std::move(result)});
  }
  auto isUsed = [&](const Candidate& candidate) { return used.contains(candidate.Spec->*name); };
  // This runs after the eligibility test, so an unused spec that doesn't suit the stage can't push
  // out the used ones that do.
  if (!std::ranges::all_of(candidates, isUsed)) std::erase_if(candidates, isUsed);
  return candidates;
}

// The candidates must not be empty, and the returned reference points into them. The weights are
// in the same order, so the index drawn fits both lists.
const Candidate& Draw(const std::vector<Candidate>& candidates, SplitMix64& stream) {
  std::vector<double> weights;
  for (const Candidate& candidate : candidates) weights.push_back(candidate.Spec->Weight);
  return candidates[size_t(stream.WeightedIndex(weights))];
}

// Takes the slot from the caller and not from the spec. The element stays None until the caller
// sets it.
PickedObjective Pick(const ObjectiveSpec& spec, const EligibilityResult& result, ObjectiveSlot slot, bool isFallback) {
  return {.Id = spec.Id,
          .Slot = slot,
          .Kind = spec.Kind,
          .Group = spec.Group,
          .Target = result.Target,
          .Second = result.Second,
          .CanFail = spec.CanFail,
          .WinsAt = spec.WinsAt,
          .IsFallback = isFallback};
}

// Picks the objectives of one stage.
struct StagePicker {
  int Floor;
  uint64_t StageSeed;
  // Only a reference: the facts have to live as long as the picker.
  const StageFacts& Facts;

  // Picks the Exploration or Trial objective, from another group than `takenGroup`. If nothing suits, returns the
  // fallback, whatever its group, or an empty objective if there is none.
  PickedObjective PickSlot(ObjectiveSlot slot, std::span<const ObjectiveSpec* const> specs,
                           const std::optional<ObjectiveSpec>& fallback, const Names& usedGroups,
                           const std::string* takenGroup) const {
    // Each slot has its own stream, so draws made for one don't use up numbers of another.
    SplitMix64 stream = DungeonSeeds::Stream(
        StageSeed, slot == ObjectiveSlot::Exploration ? "objectives/exploration" : "objectives/trial");
    std::vector<Candidate> candidates =
        Candidates(specs, Facts, Floor, usedGroups, &ObjectiveSpec::Group,
                   [&](const ObjectiveSpec& spec) { return !takenGroup || spec.Group != *takenGroup; });
    bool isFallback = candidates.empty();
    if (isFallback) {
      if (!fallback) return {};
      // The fallback is used even if it isn't eligible; without elements its target is then 0.
      candidates.push_back({&*fallback, ObjectivePicker::Evaluate(*fallback, Facts, Floor)});
    }

    const auto& [spec, result] = Draw(candidates, stream);
    PickedObjective pick = Pick(*spec, result, slot, isFallback);
    // The element comes from the same stream after the spec, so swapping the two draws would
    // change the picks. The target follows it, since one-shot sources may limit it.
    if (!result.Elements.empty()) {
      pick.Element = result.Elements[size_t(stream.NextInt(int(result.Elements.size())))];
      pick.Target = ElementTarget(*spec, Facts, Floor, pick.Element);
    }
    return pick;
  }

  // Picks the Clear objective, of another kind and group than the stage's other two, or the fallback if nothing suits.
  PickedObjective PickEasy(std::span<const ObjectiveSpec* const> easy, const ObjectivePool& pool, const Names& usedIds,
                           const PickedObjective& exploration, const PickedObjective& trial) const {
    auto collides = [](const ObjectiveSpec& spec, const PickedObjective& other) {
      // An empty pick collides with nothing. Without this check its default kind would rule out
      // the specs of kind OpenLastDoor.
      return other && (spec.Kind == other.Kind || spec.Group == other.Group);
    };
    std::vector<Candidate> candidates =
        Candidates(easy, Facts, Floor, usedIds, &ObjectiveSpec::Id,
                   [&](const ObjectiveSpec& spec) { return !collides(spec, exploration) && !collides(spec, trial); });
    if (candidates.empty()) return ObjectivePicker::FallbackClear(&pool, Facts, Floor);

    SplitMix64 stream = DungeonSeeds::Stream(StageSeed, "objectives/clear");
    const auto& [spec, result] = Draw(candidates, stream);
    return Pick(*spec, result, ObjectiveSlot::Clear, false);
  }
};
}  // namespace

namespace ObjectivePicker {
// Tests the floor and the required facts first, then works out the target and tests that. A
// refusal there returns an empty result, so its target is 0.
EligibilityResult Evaluate(const ObjectiveSpec& spec, const StageFacts& facts, int floor) {
  if (floor < spec.MinFloor) return {};
  for (const FactRequirement& rule : spec.Requires)
    if (int fact = facts.Get(rule.Fact); fact < rule.Min || fact > rule.Max) return {};
  // Element objectives leave here, so the clamp and RequiresAboveTarget don't apply to them.
  // MinTarget counts one-shot sources for them.
  if (!spec.Elements.empty()) return EvaluateElements(spec, facts, floor);

  std::optional<int> target = TargetFor(spec, facts, floor);
  // The clamp comes before the MinTarget test so that a poor stage is refused: a fact of 7 with
  // factor 0.5 lowers a target of 5 to 3, too little if MinTarget is 4.
  if (target && spec.Clamp.IsSet())
    target = std::min(*target, FloorToInt(spec.Clamp.Factor * facts.Get(spec.Clamp.Fact)));
  if (!target || *target < spec.MinTarget) return {};
  for (const TargetRequirement& rule : spec.RequiresAboveTarget)
    if (facts.Get(rule.Fact) < int64_t(*target) + rule.Offset) return {};
  return {.Eligible = true, .Target = *target, .Second = ObjectiveSpec::PerFloor(spec.Second, floor)};
}

// Evaluates only for the numbers and ignores whether the spec is eligible. An element given by the
// caller is kept without checking that the stage offers it.
PickedObjective Make(const ObjectiveSpec& spec, const StageFacts& facts, int floor, bool isFallback,
                     DungeonElement element) {
  EligibilityResult result = Evaluate(spec, facts, floor);
  PickedObjective pick = Pick(spec, result, spec.Slot, isFallback);
  pick.Element = element;
  if (spec.Elements.empty()) return pick;
  if (element == DungeonElement::None && !result.Elements.empty()) pick.Element = result.Elements.front();
  pick.Target = ElementTarget(spec, facts, floor, pick.Element);
  return pick;
}

PickedObjective FallbackClear(const ObjectivePool* pool, const StageFacts& facts, int floor) {
  if (pool && pool->FallbackEasy)
    return Pick(*pool->FallbackEasy, Evaluate(*pool->FallbackEasy, facts, floor), ObjectiveSlot::Clear, true);
  // This one isn't evaluated, so its target and second number are 0, and it isn't marked as a
  // fallback.
  if (pool && pool->Clear) return Pick(*pool->Clear, {}, ObjectiveSlot::Clear, false);
  return {.Id = "clear.open_last_door", .Kind = ObjectiveKind::OpenLastDoor, .Group = "clear"};
}

std::vector<StageObjectives> PickFloor(int floor, std::span<const StagePlan> stages, const ObjectivePool& pool) {
  auto exploration = Sorted(pool.Exploration), trial = Sorted(pool.Trial), easy = Sorted(pool.Easy);
  Names explorationGroups, trialGroups, clearIds;
  std::vector<StageObjectives> floorObjectives;
  for (const StagePlan& stage : stages) {
    StagePicker picker{floor, stage.StageSeed, stage.Facts()};
    // The reference holds until the next emplace_back, which comes only with the next stage.
    StageObjectives& picks = floorObjectives.emplace_back(StageObjectives{.Stage = stage.Key});

    picks.Exploration =
        picker.PickSlot(ObjectiveSlot::Exploration, exploration, pool.FallbackExploration, explorationGroups, nullptr);
    picks.Trial =
        picker.PickSlot(ObjectiveSlot::Trial, trial, pool.FallbackTrial, trialGroups, &picks.Exploration.Group);
    // Groups are kept apart by slot: one used for Exploration here can still serve a Trial in a
    // later stage. Those of fallbacks count as used too.
    explorationGroups.insert(picks.Exploration.Group);
    trialGroups.insert(picks.Trial.Group);

    picks.Clear = picker.PickEasy(easy, pool, clearIds, picks.Exploration, picks.Trial);
    clearIds.insert(picks.Clear.Id);
  }
  return floorObjectives;
}
}  // namespace ObjectivePicker
