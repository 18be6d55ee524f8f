// The corner that can be dragged to resize the console.
#pragma once
#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

// The console's share of the screen is kept for the next start.
class UIRectResizer : public Component, public IPointerDown, public IDragPotential, public IDrag {
 public:
  static constexpr std::string_view PrefsSaveUIScale_SizeXVPort = "DebugConsoleUIRectResizerSizeXVPort",
                                    PrefsSaveUIScale_SizeYVPort = "DebugConsoleUIRectResizerSizeYVPort";
  static constexpr Vec2 DefaultSize{1, 1}, LeastSize{800, 600};

  void ConsoleSize(Vec2Int percent);  // of the screen
  void RefreshConsoleSize();

  void OnCreated() override { RefreshConsoleSize(); }
  void OnPointerDown(PointerEvent& event) override;
  void OnDragPotential(PointerEvent& event) override { event.UsesThreshold = false; }
  void OnDrag(PointerEvent& event) override;
  void Describe(Fields& f) override { f("rect", _rect, Fill::Required); }

 private:
  void InternalConsoleSize(Vec2 size);

  Ref<UiRect> _rect;  // its pivot and both its anchors lie in the lower left corner of the screen
  Vec2 _grip;         // from the pointer to the corner
};
