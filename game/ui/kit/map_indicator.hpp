// What maps mark. They know no kinds of pins, only this.
#pragma once
#include <optional>
#include <vector>

#include "engine/core/core.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/math/vector.hpp"

class Sprite;

enum class MapIndicatorFlags : int32_t {
  None = 0,
  All = -1,
  Teleport = 1,
  Fountain = 2,
  Quest = 4,
  Npc = 8,
  Merchant = 16,
  Places = 32,
  Notes = 64,
  ConcretePoints = 1 << 22,  // as a filter: only the pins that the map was handed
  AlwaysVisible = 1 << 23,   // no filter hides it
};
constexpr MapIndicatorFlags operator|(MapIndicatorFlags a, MapIndicatorFlags b) {
  return MapIndicatorFlags(int32_t(a) | int32_t(b));
}

class IMapIndicator {
 public:
  virtual ~IMapIndicator() = default;

  virtual MapIndicatorFlags Flags() const = 0;
  virtual Task<Ptr<Sprite>> IconProvider() = 0;
  virtual Vec3 WorldPosition() const = 0;

  virtual ::Color Color() const { return {1, 1, 1, 1}; }
  virtual bool IsDynamic() const { return false; }  // it moves, and is placed anew in every frame
  virtual bool IsOverlay() const { return false; }  // it lies above the other pins
  virtual bool IsVisible() const { return true; }
  virtual std::optional<float> AreaRadius() const { return std::nullopt; }  // of a circle around it, in metres
  virtual std::optional<int> AreaCount() const { return std::nullopt; }     // written on a pin with an area

  // The panel of a pin that is selected. It has a button if there is an action.
  virtual LocString Title() const { return {}; }
  virtual LocString Description() const { return {}; }
  virtual LocString ActionLabel() const { return {}; }
  virtual Callback<void()> Action() { return nullptr; }
};

// The pins of the world map, in the order in which they came.
struct MapPins {
  static inline std::vector<Ref<IMapIndicator>> Indicators;

  static void Add(Ref<IMapIndicator> pin) { Indicators.push_back(pin); }
  static void Remove(Ref<IMapIndicator> pin) { std::erase(Indicators, pin); }
};
