// What the roots of a mastery tree add to a stat, with a line in its explanation for each root.
#pragma once
#include "game/masteries/mastery_skill_data.hpp"
#include "game/player/stats/explanation/hero_stat_sources_recording.hpp"
#include "game/services/facade.hpp"

template <class Tree, class Root> int RootPoints(int (Root::*points)() const, HeroStatSources* sources) {
  int sum = 0;
  if (const auto tree = Facade::GetMasteryData<Tree>())
    for (const auto& root : tree->Mastery)
      sum += HeroStatSourcesRecording::Mastery(sources, root.Get(), (*root.*points)());
  return sum;
}

// Each root adds a share of `amount`; `termOf(share)` returns the term that explains it.
template <class Tree, class Root, class F>
float RootShares(float (Root::*shareOf)() const, float amount, F termOf, HeroStatSources* sources) {
  float sum = 0;
  if (const auto tree = Facade::GetMasteryData<Tree>()) {
    for (const auto& root : tree->Mastery) {
      const float share = (*root.*shareOf)();
      HeroStatSourcesRecording::Mastery(sources, root.Get(), share * amount, termOf(share));
      sum += share;
    }
  }
  return sum * amount;
}
