// Values that many effects set, each under its own key. They are multiplied or added up.
#pragma once
#include <optional>

#include "engine/core/event.hpp"
#include "engine/core/table.hpp"
#include "engine/tween/tween.hpp"
#include "game/core/source_key.hpp"

class ExtraValuesCollection : public Entity {
 public:
  using Entity::Entity;

  Event<ExtraValuesCollection&> ValuesChanged;  // raised after every change, even if Set gets the same value

  void Set(SourceKey key, float value);
  bool Remove(SourceKey key);
  void Clear();
  std::optional<float> TryGetValue(SourceKey key) const;
  int Count() const { return _values.Count(); }
  const Table<SourceKey, float>& Values() const { return _values; }

  float Multiplier() const;  // the product of all values, 1 if there are none
  float Adder() const;       // the sum of all values

  // Tweens the value of the key to `value`, from `fromDefault` if the key has none yet. Doesn't end an older tween of
  // the same key: each sets the value in every frame until it is done or killed (Tween::Kill).
  Tween CrossFade(SourceKey key, float value, double duration, float fromDefault);

 private:
  void Changed();
  Table<SourceKey, float> _values;
  mutable std::optional<float> _cachedMultiplier, _cachedAdder;
};
