#include "game/ui/windows/hud/bars/ui_health_bar.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_slider.hpp"

REGISTER_TYPE(UIHealthBar);

void UIHealthBar::SetValue(float share) { _slider->SetValue(share); }
