/*
 * Plans which slots to fill, raises a skeleton for each entry of the plan and keeps count of what
 * they cost. Raise() hands each entry to SummonAt() as custom data; InitializeSpawnerInternal()
 * reads it back to set up the spawner, and Settle() waits for the spawn to enter the skeleton in
 * its slot. The slots filled this way feed the next plan. Skeletons without a corpse are also
 * listed in _corpseless, whose size decides how much of the hero's health UpdateHealthLock()
 * locks.
 */
#include "game/masteries/skills/spirit/skill_summon_skeleton.hpp"

#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/masteries/skills/spirit/corpseless_skeleton.hpp"
#include "game/masteries/skills/spirit/spirit_skeleton.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Skill_SummonSkeleton);

namespace {
constexpr float CorpselessRiseDistance = 2;
// One key for all corpseless skeletons: setting it again replaces the earlier lock instead of
// adding to it.
constexpr Name HealthLockKey = "corpseless-skeletons";
}  // namespace

const SpiritMasteryData& Skill_SummonSkeleton::Spirit() { return *Facade::GetMasteryData<SpiritMasteryData>(); }

IObservableProperty<bool>& Skill_SummonSkeleton::RecallHintShown() const {
  return Facade::Storage->SharedStorage->Progress.SummonSkeletonRecallHintShown;
}

std::array<bool, SpiritMasteryData::SkeletonSlotCount> Skill_SummonSkeleton::OpenSlots() {
  std::array<bool, SpiritMasteryData::SkeletonSlotCount> open;
  for (size_t slot = 0; slot < open.size(); ++slot) open[slot] = Spirit().IsSkeletonSlotOpen(int(slot));
  return open;
}

std::vector<SkeletonPlan::Rising> Skill_SummonSkeleton::Plan(const std::vector<Ref<AI>>& corpses) const {
  return SkeletonPlan::PlanRaise(_slotSummons, OpenSlots(), int(corpses.size()), CanRaiseWithoutCorpse());
}

bool Skill_SummonSkeleton::ValidateInternal(SceneObject&) {
  // An empty plan is what refuses the cast, not a lack of corpses: without any, there can still be
  // something to raise if CanRaiseWithoutCorpse() holds.
  if (!Plan(SkeletonPlan::GetCorpsesInRange(Tf().Position())).empty()) return true;
  Refuse(LocString("Master", "There are no corpses available to summon"));
  return false;
}

// Raises the skeletons one after the other. The corpses may have changed since the press, so the plan is made again.
Task<> Skill_SummonSkeleton::Raise() {
  const std::vector<Ref<AI>> corpses = SkeletonPlan::GetCorpsesInRange(Tf().Position());
  const std::vector<SkeletonPlan::Rising> plan = Plan(corpses);
  // Each spawn is awaited before the next begins, and the skill may be destroyed in between, so
  // Alive() is tested in every round.
  for (size_t i = 0; i < plan.size() && Alive(); ++i) {
    if (!plan[i].FromCorpse) {
      co_await SummonAt(Tf().Position() + Tf().Forward() * CorpselessRiseDistance, plan[i]);
      continue;
    }
    // Entry i of the plan belongs to corpse i. An entry with FromCorpse must therefore have an
    // index below the number of corpses.
    const Ref<AI> corpse = corpses[i];
    // The corpse may have vanished while earlier skeletons were rising; its entry is then skipped.
    if (!corpse) continue;
    const Ref<SceneObject> skeleton = co_await SummonAt(SpiritSkeleton::CorpsePosition(*corpse), plan[i]);
    if (skeleton && corpse && Alive()) corpse->Object().Destroy();  // otherwise it can still be raised
  }
}

void Skill_SummonSkeleton::InitializeSpawnerInternal(AsyncObjectSpawner& spawner, const Any& customData) {
  const auto* given = customData.As<SkeletonPlan::Rising>();
  // A spawn without a plan entry falls back to a default Rising.
  const SkeletonPlan::Rising rising = given ? *given : SkeletonPlan::Rising();
  const SummonedSkeletonType type = Spirit().GetSkeletonSlot(rising.Slot);
  // The spawner must be prepared before it spawns, while the rest needs the finished AI. That part
  // waits in Settle().
  SpiritSkeleton::Prepare(spawner, Object(), type);
  Settle(&spawner, rising, type).Detach();
}

Task<> Skill_SummonSkeleton::Settle(Ref<AsyncObjectSpawner> spawner, SkeletonPlan::Rising rising,
                                    SummonedSkeletonType type) {
  const Ref<SceneObject> object = co_await spawner->WhenCompleted();
  const Ref<AI> ai = object ? object->Find<AI>() : nullptr;
  // Either the skill ended during the spawn or nothing usable was spawned; in both cases the slot
  // isn't taken.
  if (!Alive() || !ai) co_return;
  SpiritSkeleton::Apply(*ai, type);
  Occupy(rising.Slot, *ai->Health(), type);
  if (!rising.FromCorpse) BindCorpseless(*ai);
}

void Skill_SummonSkeleton::Occupy(int slot, Health& skeleton, SummonedSkeletonType type) {
  // Grows the lists as far as the slot and never shrinks them. With one entry and slot 2, both get
  // three entries, and slot 1 stays empty with the kind Melee.
  const size_t count = std::max(_slotSummons.size(), size_t(slot) + 1);
  _slotSummons.resize(count);
  _slotTypes.resize(count, SummonedSkeletonType::Melee);
  _slotSummons[size_t(slot)] = &skeleton;
  _slotTypes[size_t(slot)] = type;
}

// The price of skeletons without a corpse

void Skill_SummonSkeleton::BindCorpseless(AI& skeleton) {
  const SpiritMastery_CorpselessSkeletons& node = *Spirit().CorpselessSkeletons;
  auto& bond = skeleton.Object().Add<CorpselessSkeleton>();
  bond.Lifetime = node.Lifetime();
  bond.RingColor = node.RingColor();

  const Ref<Health> health = skeleton.Health();
  _corpseless.push_back(health);
  // The handler holds its own copy of the reference, with which ReleaseCorpseless() finds the
  // entry to erase.
  health->Death.Add(this, [this, health](const DamageTakenEventArgs&) { ReleaseCorpseless(health); });
  UpdateHealthLock();
}

void Skill_SummonSkeleton::ReleaseCorpseless(Ref<Health> skeleton) {
  std::erase(_corpseless, skeleton);
  UpdateHealthLock();
}

void Skill_SummonSkeleton::UpdateHealthLock() {
  if (!Facade::Player) return;
  Health& health = *Facade::Player->Health();
  // With the last one gone, the lock is removed. Clearing the watches lets the next corpseless
  // skeleton subscribe anew.
  if (_corpseless.empty()) {
    health.LockedMaxValueAdd.Remove(HealthLockKey);
    _maxHealthWatch = nullptr;
    _restoreWatch = nullptr;
    return;
  }
  // This method runs at each change, so it subscribes only if it hasn't yet.
  if (!_maxHealthWatch) {
    _maxHealthWatch = health.MaxValueChanged.Subscribe(this, [this](const HpChangedEventArgs&) { UpdateHealthLock(); });
    _restoreWatch =
        health.Restored.Subscribe(this, [this](HealthBase&) { UpdateHealthLock(); });  // restoring clears all locks
  }
  // The lock follows the number of skeletons and the maximum health. At 0.1 each, three skeletons
  // lock 60 of 200.
  const float share = Spirit().CorpselessSkeletons->MaxHealthLock() * float(_corpseless.size());
  health.LockedMaxValueAdd.Set(HealthLockKey, share * float(health.MaxValue()));
  // Only ever lowers the health. With 60 of 200 locked, 180 becomes 140, while 100 stays.
  health.SetValue(std::min(health.Value(), health.MaxValue() - health.LockedMaxValue()));
}

void Skill_SummonSkeleton::OnDestroyed() {
  // Emptied first, so that UpdateHealthLock() takes the branch that removes the lock and the
  // watches. Otherwise the hero would keep the lock after the skill is gone.
  _corpseless.clear();
  UpdateHealthLock();
  Skill_SummonBase::OnDestroyed();
}
