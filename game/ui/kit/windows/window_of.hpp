// `WindowOf<Window_Mail>` is the window with the template "Window-Mail". The class may be an incomplete type.
#pragma once
#include <algorithm>

#include "engine/core/cast.hpp"
#include "game/ui/kit/windows/window_handler.hpp"

namespace Detail {
template <class T> struct WindowPath {
  static constexpr std::string_view Class = NameOf<T>();
  static_assert(Class.starts_with("Window_"));
  char Text[Class.size() + 1] = {};
  constexpr WindowPath() {
    std::ranges::copy(Class, Text);
    Text[6] = '-';
  }
};
template <class T> inline constexpr WindowPath<T> WindowPathOf;
}  // namespace Detail

template <class T> inline constexpr TWindowHandler<T> WindowOf{Detail::WindowPathOf<T>.Text};
