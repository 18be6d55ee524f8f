// A list of weighted things that content sets, to pick one from.
#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "engine/core/random.hpp"

template <class T> struct ProbabilityPair {
  T Item{};
  float Weight = 0;
};

template <class T> class RandomCollection {
 public:
  std::vector<ProbabilityPair<T>> Items;

  float TotalWeight() const {
    return WeightWhere([](const T&) { return true; });
  }

  // One that passes `where`, as likely as its weight says; the default if there is none or the weights sum up to 0.
  T RandomOrDefault(RandomStream* rnd = nullptr) const {
    return RandomOrDefault(rnd, [](const T&) { return true; });
  }
  template <class F> T RandomOrDefault(RandomStream* rnd, F where) const {
    const float sum = WeightWhere(where);
    if (sum <= 0) return {};
    const float drawn = rnd ? sum * float(rnd->Real()) : Random::Float(0, sum);
    float total = 0;
    for (auto& [item, weight] : Items)
      if (weight > 0 && where(item) && drawn <= (total += weight)) return item;
    return {};  // rounding left the total just below what was drawn
  }

  template <class T2, class F = std::identity> RandomCollection<T2> CastTo(F cast = {}) const {
    RandomCollection<T2> result;
    for (auto& [item, weight] : Items) result.Items.push_back({T2(cast(item)), weight});
    return result;
  }

 private:
  template <class F> float WeightWhere(F where) const {
    double sum = 0;
    for (auto& [item, weight] : Items)
      if (where(item)) sum += weight;
    return float(sum);
  }
};
