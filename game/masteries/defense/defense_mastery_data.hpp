// The tree of shields, maces and armour.
#pragma once
#include "game/masteries/defense/defense_skill_nodes.hpp"
#include "game/masteries/defense/perfect_block_nodes.hpp"
#include "game/masteries/defense/shield_strike_nodes.hpp"

// Holds the nodes by role, so that skills and other nodes can ask the tree for a total without
// knowing which nodes add to it.
class DefenseMasteryData : public MasteryData {
 public:
  std::vector<Ptr<DefenseMastery>> Mastery;  // the roots
  Ptr<DefenseMastery_AutoBlock> AutoBlock;
  Ptr<DefenseMastery_ArmourEfficiency> ArmourEfficiency;

  Ptr<DefenseMastery_MaceGroundSlam> MaceGroundSlam;
  // Several nodes may raise the same number, so this is a list; FullMaceGroundSlamCapacity adds
  // them up.
  std::vector<Ptr<DefenseMastery_MaceGroundSlamCapacity>> MaceGroundSlamCapacity;
  Ptr<DefenseMastery_MaceGroundSlamEcho> MaceGroundSlamEcho;
  Ptr<DefenseMastery_SlamEchoDebris> SlamEchoDebris;

  Ptr<DefenseMastery_ShieldBash> ShieldBash;  // throws the shield, whatever its name says
  std::vector<Ptr<DefenseMastery_ShieldBashRestoreHp>> ShieldBashRestoreHp;

  Ptr<DefenseMastery_ShieldStrike> ShieldStrike;
  Ptr<DefenseMastery_ShieldAnswer> ShieldAnswer;
  Ptr<DefenseMastery_ShieldRespite> ShieldRespite;
  Ptr<DefenseMastery_ShieldBreach> ShieldBreach;

  // These stay in the tree although they can't be learned, because LegacyPerfectBlockGuids needs
  // them to name the old nodes.
  Ptr<DefenseMastery_PerfectBlock> LegacyPerfectBlock;
  Ptr<DefenseMastery_PerfectBlockManaRestore> LegacyPerfectBlockManaRestore;
  Ptr<DefenseMastery_PerfectBlockHpRestore> LegacyPerfectBlockHpRestore;
  Ptr<DefenseMastery_PerfectBlockElemental> LegacyPerfectBlockElemental;

  MasteryTree Tree() const override { return MasteryTree::Defense; }
  bool IsActive() const override { return AnyLearned(Mastery); }

  // Roots add up: 0.1 from one and 0.2 from another give 0.3 for each point of strength.
  float StaminaFromStrength() const { return SumOf(Mastery, &DefenseMastery::StaminaFromStrength); }
  float ReduceEquipmentWeightInfluencePercentage() const {
    return SumOf(Mastery, &DefenseMastery::ReduceEquipmentWeightInfluence);
  }
  // The 1 is the slam that the skill has without extra nodes. Learned nodes with +1 and +2 make it
  // 1 + 1 + 2 = 4.
  int FullMaceGroundSlamCapacity() const {
    return 1 + SumOf(MaceGroundSlamCapacity, &DefenseMastery_MaceGroundSlamCapacity::AdditionalCapacity);
  }
  // Nodes with 0.02 and 0.03 give 0.05, which is 5%.
  float FullShieldBashRestoreHp() const {  // a share of the maximum health
    return SumOf(ShieldBashRestoreHp, &DefenseMastery_ShieldBashRestoreHp::RestoreMaxHepPercentage);
  }
  std::vector<std::string> LegacyPerfectBlockGuids() const;

  void Describe(Fields& f) override;
};
