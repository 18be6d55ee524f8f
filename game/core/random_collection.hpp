// A list for random picks, with a weight for each item. In content files it is `[[weight, item], …]`.
#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "engine/core/random.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

// An item with its share of the draws. Describe names the two fields, but the text is a plain list
// with the weight first, so ReadValue and WriteValue must keep the same order.
template <class T> struct ProbabilityPair {
  T Item{};
  float Weight = 0;

  void Describe(Fields& f) {
    f("weight", Weight);
    f("item", Item);
  }
  friend void ReadValue(ProbabilityPair& to, const JsonNode& from, DataReader& reader) {
    // A list of another length is reported and leaves the pair as it was.
    if (from.Count() != 2) {
      reader.Expected("[weight, item]");
      return;
    }
    // Counts the calls: the first value is the weight, the second the item.
    size_t next = 0;
    reader.ReadItems(from, [&](size_t, const JsonNode& value) {
      if (next++)
        reader.Read(to.Item, value);
      else
        reader.Read(to.Weight, value);
    });
  }
  friend void WriteValue(const ProbabilityPair& from, DataWriter& writer) {
    writer.Json.BeginList().Value(from.Weight);
    writer.Write(from.Item);
    writer.Json.EndList();
  }
};

template <class T> class RandomCollection {
 public:
  std::vector<ProbabilityPair<T>> Items;

  void Describe(Fields& f) { f("items", Items); }
  void Validate(Checker& check) const {
    // A negative weight would lower the sum, though the draw skips its item, so the chances would
    // no longer fit the weights.
    check.Expect(std::ranges::none_of(Items, [](auto& pair) { return pair.Weight < 0; }), "has a weight below 0");
    // An empty list is allowed; one with nothing but zeros isn't.
    check.Expect(Items.empty() || TotalWeight() > 0, "gives nothing: its weights add up to 0");
  }
  friend void ReadValue(RandomCollection& to, const JsonNode& from, DataReader& reader) { reader.Read(to.Items, from); }
  friend void WriteValue(const RandomCollection& from, DataWriter& writer) { writer.Write(from.Items); }

  float TotalWeight() const {
    return WeightWhere([](const T&) { return true; });
  }

  // A random item, by weight, of those that pass `where`. Returns T{} if none does or their weights add up to 0.
  T RandomOrDefault(RandomStream* rnd = nullptr) const {
    return RandomOrDefault(rnd, [](const T&) { return true; });
  }
  // Draws a number up to the sum of the accepted weights and takes the item at which the running
  // total reaches it. With weights 1 and 3, a draw of 2.5 passes the first total, 1, and stops at
  // the second, 4. `where` is asked again in the second pass, so it must give the same answers in
  // both.
  template <class F> T RandomOrDefault(RandomStream* rnd, F where) const {
    const float sum = WeightWhere(where);
    if (sum <= 0) return {};
    const float drawn = rnd ? sum * float(rnd->Real()) : Random::Float(0, sum);
    float total = 0;
    // Without the test for weight > 0, a draw of exactly 0 would pick a leading item of weight 0.
    for (auto& [item, weight] : Items)
      if (weight > 0 && where(item) && drawn <= (total += weight)) return item;
    return {};  // rounding left the total just below what was drawn
  }

  // Keeps order and weights, so the same draw picks the counterpart of the same item.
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
