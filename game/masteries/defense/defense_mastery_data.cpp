/*
 * Ties the nodes of the Defense tree to named fields and collects the Guids of its legacy nodes.
 * Describe passes the fields to the base class first, then adds its own; the single nodes are
 * marked Fill::Required and the lists are not. LegacyPerfectBlockGuids reads those same pointers,
 * so it has something to return only once they are set.
 */
#include "game/masteries/defense/defense_mastery_data.hpp"

REGISTER_TYPE(DefenseMasteryData);

std::vector<std::string> DefenseMasteryData::LegacyPerfectBlockGuids() const {
  std::vector<std::string> guids;
  // The pointers differ in type, so each becomes a Ref<MasterySkillData> to fit in one list. Unset
  // ones are skipped: with two set, the result has two Guids, in this order.
  for (const Ref<MasterySkillData> node :
       {Ref<MasterySkillData>(LegacyPerfectBlock), Ref<MasterySkillData>(LegacyPerfectBlockManaRestore),
        Ref<MasterySkillData>(LegacyPerfectBlockHpRestore), Ref<MasterySkillData>(LegacyPerfectBlockElemental)})
    if (node) guids.push_back(node->Guid());
  return guids;
}

void DefenseMasteryData::Describe(Fields& f) {
  MasteryData::Describe(f);
  f("mastery", Mastery);
  f("autoBlock", AutoBlock, Fill::Required);
  f("armourEfficiency", ArmourEfficiency, Fill::Required);
  f("maceGroundSlam", MaceGroundSlam, Fill::Required);
  f("maceGroundSlamCapacity", MaceGroundSlamCapacity);
  f("maceGroundSlamEcho", MaceGroundSlamEcho, Fill::Required);
  f("slamEchoDebris", SlamEchoDebris, Fill::Required);
  f("shieldBash", ShieldBash, Fill::Required);
  f("shieldBashRestoreHp", ShieldBashRestoreHp);
  f("shieldStrike", ShieldStrike, Fill::Required);
  f("shieldAnswer", ShieldAnswer, Fill::Required);
  f("shieldRespite", ShieldRespite, Fill::Required);
  f("shieldBreach", ShieldBreach, Fill::Required);
  f("legacyPerfectBlock", LegacyPerfectBlock, Fill::Required);
  f("legacyPerfectBlockManaRestore", LegacyPerfectBlockManaRestore, Fill::Required);
  f("legacyPerfectBlockHpRestore", LegacyPerfectBlockHpRestore, Fill::Required);
  f("legacyPerfectBlockElemental", LegacyPerfectBlockElemental, Fill::Required);
}
