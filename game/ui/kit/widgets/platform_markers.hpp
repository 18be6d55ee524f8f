// Components that hide their object on some platforms. The desktop shows the same objects as an Android phone.
#pragma once
#include "engine/scene/scene_object.hpp"

class UiRect;

template <bool IsShownHere> class PlatformMarker : public Component {
 public:
  void OnEnabled() override {
    if (!IsShownHere) Object().SetActive(false);
  }
};

class OnlyOnAndroid : public PlatformMarker<true> {};
class OnlyOnMobile : public PlatformMarker<true> {};
class OnlyOnNonWebGL : public PlatformMarker<true> {};
class HideOnVantrell : public PlatformMarker<true> {};
class HideOnWebGL : public PlatformMarker<true> {};
class OnlyOnIOS : public PlatformMarker<false> {};
class OnlyOnWebGL : public PlatformMarker<false> {};

class OnlyOnMenu : public Component {
 public:
  void OnEnabled() override;
  void Describe(Fields& f) override { f("invert", _invert); }

 private:
  bool _invert = false;  // shows the object everywhere except in the menu
};

// On a desktop, moves a rectangle to another position.
class SetRectPositionOnDesktop : public Component {
 public:
  void OnEnabled() override;
  void Describe(Fields& f) override {
    f("rect", _rect, Fill::Self);
    f("desktopPosition", _desktopPosition);
  }

 private:
  Ref<UiRect> _rect, _desktopPosition;
};
