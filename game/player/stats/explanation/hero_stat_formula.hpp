// How the value of one line of an explanation is made up: a sum of terms, such as "10 + 12 × 50%".
#pragma once
#include <optional>
#include <vector>

#include "game/player/stats/explanation/hero_stat_term.hpp"

class HeroStatFormula {
 public:
  static std::optional<HeroStatFormula> Of(const std::optional<HeroStatTerm>& term);

  const std::vector<HeroStatTerm>& Terms() const { return _terms; }
  bool IsFull() const { return _terms.size() == 1 && _terms[0].Kind == HeroStatTermKind::Full; }
  bool IsShown(const HeroStatTerm& term) const;

  void Add(const HeroStatTerm& term);  // merges it into a like term, if there is one
  void Add(const HeroStatFormula& formula);
  void Scale(float factor);

  float Evaluate() const;
  std::optional<std::string> Format() const;  // nullopt for a plain sum of values, which explains nothing

 private:
  std::optional<std::string> ScaledValueText() const;
  std::vector<HeroStatTerm> _terms;
};
