// A handle that identifies a kind of window by the path of its template.
#pragma once
#include "engine/core/name.hpp"

class WindowBase;

enum class WindowPathType { Registry, AddressedAssets, Resources };  // only AddressedAssets is supported

// Two handlers with the same path mean the same window.
struct IWindowHandler {
  Name Path;  // of the template
  WindowPathType PathType = WindowPathType::AddressedAssets;

  friend constexpr bool operator==(const IWindowHandler& a, const IWindowHandler& b) { return a.Path == b.Path; }
};

// A handler that knows the class of its window. T may be an incomplete type.
template <class T> struct TWindowHandler : IWindowHandler {
  constexpr explicit TWindowHandler(Name path, WindowPathType pathType = WindowPathType::AddressedAssets)
      : IWindowHandler{path, pathType} {}
};

// Lets WindowManager take a handler whose window class the caller doesn't know.
struct TWindowHandlerWrapper : TWindowHandler<WindowBase> {
  constexpr explicit TWindowHandlerWrapper(const IWindowHandler& inner) : TWindowHandler(inner.Path, inner.PathType) {}
};
