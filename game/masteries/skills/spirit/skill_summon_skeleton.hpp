// Raises the fallen around the hero as skeletons, each into a slot whose kind the player has chosen.
#pragma once
#include <array>

#include "game/masteries/skills/spirit/skeleton_plan.hpp"
#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/player/skills/skill_summon_base.hpp"

// Without a corpse, one may rise for a while, if that is learned. Each such skeleton locks a share of the hero's
// health.
class Skill_SummonSkeleton : public Skill_SummonBase {
 public:
  // By the slots, for the window: who stands there, of which kind he was raised. Both may be shorter than the slots.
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
  bool KillsFarSummons() const override { return false; }  // they find their way back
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
  Subscription _maxHealthWatch, _restoreWatch;  // while some live
};
