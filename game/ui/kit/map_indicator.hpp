// A pin on a map. Maps show all pins through this interface, whatever their classes are.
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
  ConcretePoints = 1 << 22,  // as a filter: shows the pins that were added with MapPinBoard::AddConcretePoint
  AlwaysVisible = 1 << 23,   // no filter hides the pin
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
  virtual bool IsDynamic() const { return false; }  // the pin moves, so its position is updated in every frame
  virtual bool IsOverlay() const { return false; }  // the pin is drawn above the others
  virtual bool IsVisible() const { return true; }
  virtual std::optional<float> AreaRadius() const { return std::nullopt; }  // of a circle around the pin, in metres
  virtual std::optional<int> AreaCount() const { return std::nullopt; }     // a number on a pin with an area

  // The texts on the panel of a selected pin. The panel has a button if there is an Action.
  virtual LocString Title() const { return {}; }
  virtual LocString Description() const { return {}; }
  virtual LocString ActionLabel() const { return {}; }
  virtual Callback<void()> Action() { return nullptr; }
};

// The pins of the world map except the player's notes, in the order in which they were added.
struct MapPins {
  static inline std::vector<Ref<IMapIndicator>> Indicators;

  static void Add(Ref<IMapIndicator> pin) { Indicators.push_back(pin); }
  static void Remove(Ref<IMapIndicator> pin) { std::erase(Indicators, pin); }
};
