// Lets something happen once in each attack of the hero, such as a word over an enemy or a flash of its mark.
#pragma once
#include <algorithm>
#include <vector>

#include "engine/core/time.hpp"

// In a long attack it may happen again after `interval` seconds of game time.
template <class Key> class AttackGate {
 public:
  bool TryPass(const Key& key, int attack, double interval) {
    const double now = Time::Now();
    const auto blocks = [&](const Pass& pass) { return pass.Attack == attack && now - pass.At < interval; };
    auto last = std::ranges::find(_passes, key, &Pass::What);
    if (last != _passes.end() && blocks(*last)) return false;
    if (last != _passes.end()) {
      last->Attack = attack;
      last->At = now;
      return true;
    }
    if (_passes.size() >= PruneAt) std::erase_if(_passes, [&](const Pass& pass) { return !blocks(pass); });
    _passes.push_back({key, attack, now});
    return true;
  }
  bool Passed(const Key& key, int attack) const {
    return std::ranges::any_of(_passes, [&](const Pass& pass) { return pass.What == key && pass.Attack == attack; });
  }

 private:
  static constexpr size_t PruneAt = 64;
  struct Pass {
    Key What;
    int Attack;
    double At;
  };
  std::vector<Pass> _passes;
};
