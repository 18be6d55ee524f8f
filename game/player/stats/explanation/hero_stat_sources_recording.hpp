// A formula calls these functions to record where its numbers come from while it computes them, so that value and
// explanation agree.
//
//   float limit = Record::Base(sources, 15.f) + Record::Attribute(sources, HeroAttribute::Strength, bonus, term);
//
// Most of them return the value that they were given. Without `sources` they record nothing.
#pragma once
#include "game/player/stats/explanation/hero_stat_sources.hpp"

struct Modification;

namespace HeroStatSourcesRecording {
using Term = std::optional<HeroStatTerm>;
using Op = HeroStatSourceOp;

float Base(HeroStatSources* sources, float value, const Term& term = {}, Op op = Op::Add, const LocString& name = {},
           const LocString& detail = {});
int Base(HeroStatSources* sources, int value, const Term& term = {});
float Attribute(HeroStatSources* sources, HeroAttribute attribute, float value, const Term& term = {});
int Attribute(HeroStatSources* sources, HeroAttribute attribute, int value, const Term& term = {});
int StatPoints(HeroStatSources* sources, int points, int perPoint);  // returns their product
float Equipment(HeroStatSources* sources, const IEquipmentSlot& slot, float value, const Term& term = {},
                Op op = Op::Add, const LocString& detail = {});
float SetBonus(HeroStatSources* sources, const EquipmentSetData& set, float value, const Term& term = {},
               Op op = Op::Add, const LocString& detail = {});
// Recorded only if the node exists and is learned.
float Mastery(HeroStatSources* sources, const MasterySkillData* skill, float value, const Term& term = {},
              Op op = Op::Add);
int Mastery(HeroStatSources* sources, const MasterySkillData* skill, int value);
float Effect(HeroStatSources* sources, const LocString& name, float value, const Term& term = {},
             const LocString& detail = {});
float Stat(HeroStatSources* sources, HeroStat stat, float value, const Term& term = {}, Op op = Op::Add);
void Note(HeroStatSources* sources, const LocString& name, const LocString& detail = {},
          std::optional<bool> isPositive = {});  // never merged

// Returns value × scale. What the scale adds is recorded as the line of an effect, unless the scale is 1.
float ScaledByEffect(HeroStatSources* sources, const LocString& name, float value, float scale);

Term ModificationTerm(const HeroStatSources* sources, const Modification& modification, float baseValue);
float Clamp(HeroStatSources* sources, float value, std::optional<float> min, std::optional<float> max);  // max wins
}  // namespace HeroStatSourcesRecording
