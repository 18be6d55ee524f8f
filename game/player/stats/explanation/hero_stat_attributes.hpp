// The attributes that influence a stat, for the marks in the stats window.
#pragma once
#include <array>
#include <optional>

#include "game/player/stats/explanation/hero_stat.hpp"

class HeroStatAttributes {
 public:
  constexpr HeroStatAttributes(int all = 0, int contributing = 0) : _all(all), _contributing(contributing) {}
  static constexpr int Bit(HeroAttribute attribute) { return 1 << int(attribute); }

  constexpr bool Has(HeroAttribute attribute) const { return _all & Bit(attribute); }
  constexpr bool IsFedBy(HeroAttribute attribute) const { return _contributing & Bit(attribute); }  // its part isn't 0

  constexpr HeroStatAttributes With(HeroAttribute attribute, bool contributes) const {
    return With({Bit(attribute), Bit(attribute)}, contributes);
  }
  constexpr HeroStatAttributes With(HeroStatAttributes other, bool contributes = true) const {
    return {_all | other._all, contributes ? _contributing | other._contributing : _contributing};
  }

 private:
  int _all, _contributing;
};

// The attributes of each stat, which the stats window caches until its next refresh.
class HeroStatAttributeMap {
 public:
  std::optional<HeroStatAttributes> TryGet(HeroStat stat) const { return _attributes.at(size_t(stat)); }
  void Set(HeroStat stat, HeroStatAttributes attributes) { _attributes.at(size_t(stat)) = attributes; }
  void Clear() { _attributes = {}; }

 private:
  std::array<std::optional<HeroStatAttributes>, HeroStatCount> _attributes;
};
