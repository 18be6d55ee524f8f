// Raises corpses near the hero as skeletons. Each skeleton takes up a slot, for which the player has chosen its kind.
#pragma once
#include <array>

#include "game/masteries/skills/spirit/skeleton_plan.hpp"
#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/player/skills/skill_summon_base.hpp"

// Once the hero has learned CorpselessSkeletons, a skeleton can also rise without a corpse, for a while. Each such
// skeleton locks a share of his maximum health.
class Skill_SummonSkeleton : public Skill_SummonBase {
 public:
  // The skeleton in each slot, and the kind as which it was raised. Slots at the end may be missing.
  const SkeletonPlan::Slots& SlotSummons() const { return _slotSummons; }
  const std::vector<SummonedSkeletonType>& SlotTypes() const { return _slotTypes; }

  static const SpiritMasteryData& Spirit();
  static bool CanRaiseWithoutCorpse() { return Spirit().CorpselessSkeletons->IsActive(); }

  void OnDestroyed() override;

 private:
  std::string SummonTemplateAddress() const override { return {}; }  // each kind has its own
  int MaxCount() const override { return Spirit().MaxSkeletonsCount(); }
  IObservableProperty<bool>& RecallHintShown() const override;
  Name RecallHintKey() const override { return "SpiritMastery-SummonSkeleton-RecallHint"; }
  bool KillsFarSummons() const override { return false; }  // SpiritSkeleton brings them back
  bool ValidateInternal(SceneObject& owner) override;
  void SummonSuccess() override { Raise().Detach(); }
  void InitializeSpawnerInternal(AsyncObjectSpawner& spawner, const Any& customData) override;

  static std::array<bool, SpiritMasteryData::SkeletonSlotCount> OpenSlots();
  std::vector<SkeletonPlan::Rising> Plan(const std::vector<Ref<AI>>& corpses) const;
  Task<> Raise();
  Task<> Settle(Ref<AsyncObjectSpawner> spawner, SkeletonPlan::Rising rising, SummonedSkeletonType type);
  void Occupy(int slot, Health& skeleton, SummonedSkeletonType type);

  void BindCorpseless(AI& skeleton);
  void ReleaseCorpseless(Ref<Health> skeleton);
  void UpdateHealthLock();

  SkeletonPlan::Slots _slotSummons;
  std::vector<SummonedSkeletonType> _slotTypes;
  std::vector<Ref<Health>> _corpseless;
  Subscription _maxHealthWatch, _restoreWatch;  // while skeletons without a corpse live
};
