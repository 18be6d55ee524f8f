// Components that take their object away where it doesn't belong. The desktop shows what an Android phone shows.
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
  bool _invert = false;  // everywhere but there
};

// The one exception: on a desktop the rectangle goes to another place.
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
