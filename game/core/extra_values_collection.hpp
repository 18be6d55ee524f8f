// A value that many effects scale or add to, each under its own key.
#pragma once
#include <optional>

#include "engine/core/event.hpp"
#include "engine/core/table.hpp"
#include "engine/tween/tween.hpp"
#include "game/core/source_key.hpp"

class ExtraValuesCollection : public Entity {
 public:
  using Entity::Entity;

  Event<ExtraValuesCollection&> ValuesChanged;  // after every change, also by Set to the same value

  void Set(SourceKey key, float value);
  bool Remove(SourceKey key);
  void Clear();
  std::optional<float> TryGetValue(SourceKey key) const;
  int Count() const { return _values.Count(); }
  const Table<SourceKey, float>& Values() const { return _values; }

  float Multiplier() const;  // the product of all values, 1 without any
  float Adder() const;       // their sum

  // Moves the value under the key, or `fromDefault` if there is none. Several fades of one key run side by side, and
  // nothing but Kill ends them early; each sets the value in every frame.
  Tween CrossFade(SourceKey key, float value, double duration, float fromDefault);

 private:
  void Changed();
  Table<SourceKey, float> _values;
  mutable std::optional<float> _cachedMultiplier, _cachedAdder;
};
