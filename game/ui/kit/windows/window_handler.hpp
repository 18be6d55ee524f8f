// The handle by which code names a window.
#pragma once
#include "engine/core/name.hpp"

class WindowBase;

enum class WindowPathType { Registry, AddressedAssets, Resources };  // only addresses can be loaded

// A small value. Two mean the same window when their paths are equal.
struct IWindowHandler {
  Name Path;  // of the template
  WindowPathType PathType = WindowPathType::AddressedAssets;

  friend constexpr bool operator==(const IWindowHandler& a, const IWindowHandler& b) { return a.Path == b.Path; }
};

// One that knows the class of its window, which may be only declared.
template <class T> struct TWindowHandler : IWindowHandler {
  constexpr explicit TWindowHandler(Name path, WindowPathType pathType = WindowPathType::AddressedAssets)
      : IWindowHandler{path, pathType} {}
};

// For those who keep handlers of different classes.
struct TWindowHandlerWrapper : TWindowHandler<WindowBase> {
  constexpr explicit TWindowHandlerWrapper(const IWindowHandler& inner) : TWindowHandler(inner.Path, inner.PathType) {}
};
