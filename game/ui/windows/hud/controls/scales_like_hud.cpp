/*
 * Sets the match of the scaler found on this object from the screen size, in every frame.
 */
#include "game/ui/windows/hud/controls/scales_like_hud.hpp"

#include "engine/camera/screen.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/ui_scaler.hpp"
#include "game/ui/windows/hud/controls/ui_controls_canvas.hpp"

REGISTER_TYPE(ScalesLikeHud);

void ScalesLikeHud::OnFrame() { Find<UiScaler>()->Match = UIControlsCanvas::MatchFor(Screen::Size()); }
