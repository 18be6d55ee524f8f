/*
 * Keeps one number per key and computes the product and the sum of them on demand. Both results
 * are cached until the next change, and a fade is a series of Set calls.
 */
#include "game/core/extra_values_collection.hpp"

#include "engine/tween/tweens.hpp"

void ExtraValuesCollection::Changed() {
  // Cleared before the event, so that handlers that ask for the product or the sum get the new
  // one.
  _cachedMultiplier = _cachedAdder = std::nullopt;
  ValuesChanged.Raise(*this);
}

void ExtraValuesCollection::Set(SourceKey key, float value) {
  _values[key] = value;
  Changed();
}
bool ExtraValuesCollection::Remove(SourceKey key) {
  if (!_values.Remove(key)) return false;
  Changed();
  return true;
}
void ExtraValuesCollection::Clear() {
  _values.Clear();
  Changed();
}
std::optional<float> ExtraValuesCollection::TryGetValue(SourceKey key) const {
  auto* value = _values.Find(key);
  return value ? std::optional(*value) : std::nullopt;
}

float ExtraValuesCollection::Multiplier() const {
  // Starts from 1, and the sum from 0, so values 2 and 3 give 6 and 5.
  if (!_cachedMultiplier) {
    _cachedMultiplier = 1;
    for (auto& [key, value] : _values) *_cachedMultiplier *= value;
  }
  return *_cachedMultiplier;
}
float ExtraValuesCollection::Adder() const {
  if (!_cachedAdder) {
    _cachedAdder = 0;
    for (auto& [key, value] : _values) *_cachedAdder += value;
  }
  return *_cachedAdder;
}

Tween ExtraValuesCollection::CrossFade(SourceKey key, float value, double duration, float fromDefault) {
  float from = TryGetValue(key).value_or(fromDefault);
  // The key stays when the tween is done: faded to 0, it still makes the product 0 until it is
  // removed.
  return Tweens::Value(this, from, value, duration, [this, key](float now) { Set(key, now); });
}
