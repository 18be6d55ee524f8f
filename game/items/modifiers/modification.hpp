// Changes to a number, and lists of them: what gear, sets and dungeon runs pass to the code that computes stats.
//
//   modifications.Add<TotalHealthModification>(Modification::Percent(0.1f));
//   float health = modifications.Fold<TotalHealthModification>(100);
#pragma once
#include <concepts>
#include <memory>
#include <ranges>
#include <vector>

#include "engine/core/cast.hpp"
#include "engine/core/reused_memory.hpp"

enum class ModValueType { PlainValue, PercentFromBase };

struct Modification {
  ModValueType ValueType = ModValueType::PlainValue;
  float Value = 0;

  static constexpr Modification Plain(float value) { return {ModValueType::PlainValue, value}; }
  static constexpr Modification Percent(float fraction) { return {ModValueType::PercentFromBase, fraction}; }

  // Percentages are always those of the base, so they add up and never compound.
  constexpr float Modify(float value, float baseValue) const {
    return value + (ValueType == ModValueType::PlainValue ? Value : Value * baseValue);
  }
};

// Its class decides which number it changes. The classes are in stat_modifications.hpp and damage_modifications.hpp.
struct BaseModification {
  virtual ~BaseModification() = default;
  ::Modification Modification;

  static void* operator new(size_t bytes) { return ReusedMemory::Take(bytes); }
  static void operator delete(void* memory, size_t bytes) { ReusedMemory::GiveBack(memory, bytes); }
};
using IModification = BaseModification;

class ModificationList {
 public:
  template <std::derived_from<BaseModification> T> T& Add(Modification modification = {}) {
    auto& added = _all.emplace_back(std::make_unique<T>());
    added->Modification = modification;
    return static_cast<T&>(*added);
  }

  // Returns the modifications that are a T, in the order in which they were added. The list must outlive the loop.
  template <class T = BaseModification> auto Of() const& {
    return _all | std::views::filter([](auto& one) { return As<T>(one.get()) != nullptr; }) |
           std::views::transform([](auto& one) -> const T& { return static_cast<const T&>(*one); });
  }
  template <class T = BaseModification> void Of() && = delete;

  // Returns `value` after all modifications of class T.
  template <class T> float Fold(float value, float baseValue) const {
    for (auto& one : _all)
      if (As<T>(one.get())) value = one->Modification.Modify(value, baseValue);
    return value;
  }
  template <class T> float Fold(float baseValue) const { return Fold<T>(baseValue, baseValue); }

  int Count() const { return int(_all.size()); }
  bool IsEmpty() const { return _all.empty(); }
  void Clear() { _all.clear(); }

 private:
  using One = std::unique_ptr<BaseModification>;
  std::vector<One, ReusedAllocator<One>> _all;
};
