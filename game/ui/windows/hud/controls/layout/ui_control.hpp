// Puts a control where the player wants it, as large as he wants it.
#pragma once
#include "engine/math/bounds.hpp"
#include "engine/scene/component.hpp"

struct MobileUIControl;

// Its designed place is the anchored position (0, 0), to which a reset returns: the parent determines where that is.
class UIControl : public Component {
 public:
  Rect OwnPlace(const Transform& space) const;  // without the scale that all controls share

  void OnCreated() override;
  void OnFirstFrame() override { Apply(); }
  void OnLateFrame() override;

 private:
  void Apply();
  Task<> ApplyOnceSettled();

  Ref<MobileUIControl> _cache;
  Rect _spot;  // where its designed place is on the screen
};
