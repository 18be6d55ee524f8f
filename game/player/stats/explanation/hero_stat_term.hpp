// One step of arithmetic in the explanation of a stat, as a value and as the text that a player reads.
#pragma once
#include <string>

enum class HeroStatOperand { Number, Percent };  // a percentage is stored as a fraction

enum class HeroStatTermKind { Value, Times, PercentOf, Ratio, Floor, Minus, Range, PerPoint, Multiplier, Full };

struct HeroStatTerm {
  using enum HeroStatOperand;

  HeroStatTermKind Kind = HeroStatTermKind::Value;
  float Operand = 0;
  HeroStatOperand Unit = Number;
  float Factor = 1;  // multiplier, percentage, span or amount per point
  HeroStatOperand FactorUnit = Number;
  float Divisor = 1;
  float Offset = 0;  // subtrahend, or where a range starts

  static HeroStatTerm Value(float value, HeroStatOperand unit = Number);  // 12
  static HeroStatTerm Times(float operand, HeroStatOperand unit, float factor, HeroStatOperand factorUnit,
                            float divisor = 1);                                           // 12 × 50%
  static HeroStatTerm PercentOf(float percent, float of, HeroStatOperand unit = Number);  // +20% × 50
  static HeroStatTerm Ratio(float operand, HeroStatOperand unit, float divisor);          // 10 ÷ 2
  static HeroStatTerm Floor(int operand, int divisor);                                    // 7 ÷ 2 → 3
  static HeroStatTerm Minus(float operand, float subtrahend);                             // 20 - 4
  static HeroStatTerm Range(float operand, float offset, float divisor, float span,
                            HeroStatOperand spanUnit);  // (15 - 10) ÷ 20 × 50%
  static HeroStatTerm PerPoint(float points, float perPoint, HeroStatOperand unit, float offset = 0);  // (50 - 4) × 2
  static HeroStatTerm Multiplier(float operand, float multiplier);  // × 1.5; its value is what that adds
  static HeroStatTerm Full(float operand);                          // 12 × 100%

  float Evaluate() const;
  bool IsLinear() const;
  bool IsSigned() const { return Kind == HeroStatTermKind::Value || Kind == HeroStatTermKind::PercentOf; }
  bool IsNegative() const { return IsSigned() && Evaluate() < 0; }

  bool CanMergeWith(const HeroStatTerm& other) const;  // by adding the operands
  HeroStatTerm WithOperand(float operand) const;
  HeroStatTerm Scaled(float factor) const;  // a term that isn't linear becomes a plain value

  std::string Format(bool leading) const;  // if not leading, without its sign: the separator shows that
  std::string Points() const;
  static std::string NumberText(float value, HeroStatOperand unit = Number);
  static std::string Rate(float value, HeroStatOperand unit);  // with more decimals
};
