// The explanation of one stat: a line for each thing that it comes from.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/player/stats/explanation/hero_stat.hpp"
#include "game/player/stats/explanation/hero_stat_formula.hpp"

class EquipmentSetData;
class IEquipmentSlot;
class MasterySkillData;

enum class HeroStatSourceKind { Base, Attribute, StatPoints, Equipment, SetBonus, Mastery, Effect, Stat };

enum class HeroStatSourceOp {
  Add,
  Set,   // its value is the total, whatever else there is
  Info,  // shown, not counted
  Note,  // a text without a value
};

struct HeroStatSource {
  HeroStatSourceKind Kind = HeroStatSourceKind::Base;
  HeroStatSourceOp Op = HeroStatSourceOp::Add;
  float Value = 0;

  // What the line comes from: only the member that fits `Kind` is set.
  HeroAttribute Attribute{};
  HeroStat Stat{};
  int Count = 0;  // of stat points
  Ref<const IEquipmentSlot> Slot;
  Ref<const EquipmentSetData> Set;
  Ref<const MasterySkillData> Mastery;
  LocString Name;  // of base and effect lines

  LocString Detail;
  std::optional<bool> IsPositive;  // of effects: good, bad or neither
  std::optional<HeroStatFormula> Formula;

  bool IsCounted() const { return Op == HeroStatSourceOp::Add; }
  bool IsSameSourceAs(const HeroStatSource& other) const;
};

// A formula takes a pointer to such an explanation, and fills it through HeroStatSourcesRecording. The pointer is null
// if only the value is needed.
class HeroStatSources {
 public:
  explicit HeroStatSources(HeroStat stat) : Stat(stat) {}

  HeroStat Stat;
  std::vector<HeroStatSource> Lines;
  float Total = 0;  // the value that the stat shows; set by the caller of the formula

  std::optional<float> Uncapped() const { return _uncapped; }  // the value before it was limited, if it was
  void SetCapped(float uncapped) { _uncapped = uncapped; }
  float Sum() const;
  HeroStatOperand Operand() const;

  float Add(HeroStatSource line);  // merges it into the line of the same source, if there is one; returns line.Value
  void AddScaled(const HeroStatSources& other, float factor);
  HeroStatTerm ShareOf(float value, float factor) const;  // "10 ÷ 2" or "10 × 30%"

  bool IsZeroLine(const HeroStatSource& line) const { return line.IsCounted() && RoundsToZero(Stat, line.Value); }
  void RemoveZeroLines();

  static HeroStatUnit UnitOf(HeroStat stat);
  static Name HintKey(HeroStat stat);  // in the table "Master"; empty without a hint
  static bool RoundsToZero(HeroStat stat, float value);
  static std::string Format(HeroStat stat, float value, bool isSigned = false);

 private:
  std::optional<float> _uncapped;
};
