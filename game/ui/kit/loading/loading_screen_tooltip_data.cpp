#include "game/ui/kit/loading/loading_screen_tooltip_data.hpp"

REGISTER_TYPE(LoadingScreenTooltipData);

void LoadingScreenTooltipData::Describe(Fields& f) {
  f("text", _text);
  f("showOn", _showOn);
  f("items", _items);
  f("prefabs", _prefabs);
}

bool LoadingScreenTooltipData::IsShownOn(InputDeviceChangeHandler::DebugInputType kind) const {
  const int bit = InputDeviceChangeHandler::BitOf(kind);
  return _showOn == Devices::None || bit == 0 || (int(_showOn) & bit) != 0;
}
