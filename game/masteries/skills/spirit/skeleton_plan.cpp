/*
 * Matches free skeleton slots with corpses, and finds the corpses that can be raised. PlanRaise
 * only computes a list from its arguments and changes no slot, so carrying out the plan is left to
 * the caller.
 */
#include "game/masteries/skills/spirit/skeleton_plan.hpp"

#include "game/combat/character/character_body.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/monsters/crawlers/fuga_spider_ai.hpp"
#include "game/masteries/skills/spirit/spirit_skeleton.hpp"

namespace {
constexpr float SummonRange = 8;
constexpr int CorpseSlots = 3;  // later slots are only for skeletons without a corpse
}  // namespace

bool SkeletonPlan::IsEmpty(const Slots& slots, int slot) {
  return slot >= int(slots.size()) || !slots[size_t(slot)] || !slots[size_t(slot)]->IsAlive();
}

std::vector<SkeletonPlan::Rising> SkeletonPlan::PlanRaise(const Slots& slots, std::span<const bool> open, int corpses,
                                                          bool corpseless) {
  std::vector<Rising> plan;
  // `open` sets how many slots there are; `slots` may be shorter, which IsEmpty allows for.
  auto isFree = [&](int slot) { return open[size_t(slot)] && IsEmpty(slots, slot); };
  const int count = int(open.size());
  // With four open slots, a living skeleton in slot 0 and five corpses, slots 1 and 2 are planned.
  for (int slot = 0; slot < std::min(count, CorpseSlots) && int(plan.size()) < corpses; ++slot)
    if (isFree(slot)) plan.push_back({slot, true});

  // An empty plan can also mean that corpses lie there but the first three slots are taken. A
  // skeleton without a corpse may then still rise in slot 3.
  if (!plan.empty() || !corpseless) return plan;
  for (int slot = 0; slot < count && plan.empty(); ++slot)
    if (isFree(slot)) plan.push_back({slot, false});
  return plan;
}

bool SkeletonPlan::CanRaise(const AI& body) {
  return body.Body().RaisedAsSkeleton && !body.IsUndead() && HasPosition(body);
}

// The spider counts even without a ragdoll centre.
bool SkeletonPlan::HasPosition(const AI& body) { return body.RagdollCenter() || body.Find<FugaSpiderAi>(); }

std::vector<Ref<AI>> SkeletonPlan::GetCorpsesInRange(Vec3 hero) {
  std::vector<Ref<AI>> corpses;
  // The conditions run from left to right, so CorpsePosition is asked only about bodies that
  // passed HasPosition.
  for (const Ref<AI>& ai : AI::Instances())
    if (ai && !ai->Health()->IsAlive() && CanRaise(*ai) &&
        Distance(SpiritSkeleton::CorpsePosition(*ai), hero) < SummonRange)
      corpses.push_back(ai);
  return corpses;
}
