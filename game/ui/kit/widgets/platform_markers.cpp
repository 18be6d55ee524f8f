#include "game/ui/kit/widgets/platform_markers.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "engine/ui/ui_rect.hpp"

REGISTER_TYPE(OnlyOnAndroid);
REGISTER_TYPE(OnlyOnMobile);
REGISTER_TYPE(OnlyOnNonWebGL);
REGISTER_TYPE(HideOnVantrell);
REGISTER_TYPE(HideOnWebGL);
REGISTER_TYPE(OnlyOnIOS);
REGISTER_TYPE(OnlyOnWebGL);
REGISTER_TYPE(OnlyOnMenu);
REGISTER_TYPE(SetRectPositionOnDesktop);

void OnlyOnMenu::OnEnabled() { Object().SetActive((Scenes::Active().Name() == "Menu") != _invert); }

void SetRectPositionOnDesktop::OnEnabled() {
#ifndef __ANDROID__
  if (_rect && _desktopPosition) _rect->SetPosition(_desktopPosition->Position());
#endif
}
