// The tree of intelligence, the energy shield and summons.
#pragma once
#include "game/masteries/spirit/spirit_summon_nodes.hpp"
#include "game/save/schema/hero/player_record.hpp"

class SpiritMasteryData : public MasteryData {
 public:
  static constexpr int SkeletonSlotCount = 5;

  std::vector<Ptr<SpiritMastery>> Mastery;                 // the roots
  Ptr<SpiritMastery_SummonAbility> LegacySummonAbility;    // may be null
  Ptr<SpiritMastery_SummonEnergyRegen> SummonEnergyRegen;  // never null, like the other single nodes below
  Ptr<SpiritMastery_SummonZombie> SummonZombie;
  Ptr<SpiritMastery_PoisonousZombies> PoisonousZombies;
  std::vector<Ptr<SpiritMastery_AdditionalCount>> AddZombieCount;
  Ptr<SpiritMastery_SummonMeleeSkeleton> SummonMeleeSkeleton;
  Ptr<SpiritMastery_SummonArcherSkeleton> SummonArcherSkeleton;
  Ptr<SpiritMastery_SummonMageSkeleton> SummonMageSkeleton;
  std::vector<Ptr<SpiritMastery_AdditionalCount>> AdditionalSkeletons;  // each opens a slot
  Ptr<SpiritMastery_CorpselessSkeletons> CorpselessSkeletons;
  std::vector<Ptr<SpiritMastery_AdditionalCount>> CorpselessSlots;  // each opens a slot, too
  Ptr<SpiritMastery_EnergyShieldAsHp> EnergyShieldAsHp;
  Ptr<SpiritMastery_GhostlyVitality> GhostVitality;
  Ptr<SpiritMastery_SoulOverflow> SoulOverflow;
  Ptr<SpiritMastery_LifeChanneling> LifeChanneling;
  Ptr<SpiritMastery_SharedSuffering> SharedSuffering;

  MasteryTree Tree() const override { return MasteryTree::Spirit; }
  bool IsActive() const override { return !Mastery.empty() && Mastery.front()->IsActive(); }

  int AddInt() const { return SumOf(Mastery, &SpiritMastery::AddInt); }
  float ReduceMagicEquipmentRequirements() const {
    return SumOf(Mastery, &SpiritMastery::ReduceMagicEquipmentRequirements);
  }
  float MaxEnergyShieldScale() const { return SumOf(Mastery, &SpiritMastery::MaxEnergyShieldScale); }

  int MaxZombiesCount() const;
  int MaxSkeletonsCount() const;  // one for each open slot

  // Slots for skeletons, numbered from 0. Each is opened by a node, and the player chooses the kind of skeleton for it.
  std::vector<Ref<MasterySkillData>> SkeletonSlotNodes() const;  // all nodes that affect the slots
  static SummonedSkeletonSlots& SkeletonSlots();
  Ref<MasterySkillData> SkeletonSlotNode(int slot) const;  // null if there is no such slot
  bool IsSkeletonSlotOpen(int slot) const;
  SummonedSkeletonType GetSkeletonSlot(int slot) const;
  bool IsChoosable(SummonedSkeletonType type) const;
  // Returns false if the slot is closed or this kind isn't learned.
  bool SetSkeletonSlot(int slot, SummonedSkeletonType type) const;
  const ISummonSkeletonMasterySkillData& SkeletonNode(SummonedSkeletonType type) const;

  void Describe(Fields& f) override;
};
