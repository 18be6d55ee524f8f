// A tip of the loading screen. All assets with the label "tooltips" are used.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/ui/kit/devices/input_device_change_handler.hpp"

class ItemData;

class LoadingScreenTooltipData : public Asset {
 public:
  enum class Devices { None = 0, Touch = 1, Gamepad = 2, MouseAndKeyboard = 4, All = -1 };
  friend constexpr Devices operator|(Devices a, Devices b) { return Devices(int(a) | int(b)); }

  virtual LocString Text() const { return _text; }
  Devices ShowOn() const { return _showOn; }
  bool IsShownOn(InputDeviceChangeHandler::DebugInputType kind) const;

  // One of the items is shown beside the tip or, if there are none, one of the models. If the tip has neither, a model
  // of another tip or of notable equipment is shown.
  const std::vector<Ptr<ItemData>>& Items() const { return _items; }
  const std::vector<AssetRef<Template>>& Prefabs() const { return _prefabs; }

  void Describe(Fields& f) override;

 private:
  LocString _text;
  Devices _showOn = Devices::All;
  std::vector<Ptr<ItemData>> _items;
  std::vector<AssetRef<Template>> _prefabs;
};
