// The name that floats above one thing.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"

class Camera;
class Font;
class IInteractable;
class Renderer;
class UILocalizedLabel;
class UiGraphic;
class UiRect;

// A thing that returns its own place on the screen, in pixels, or nullopt while it isn't to be labelled.
class ILootLabelAnchor {
 public:
  virtual ~ILootLabelAnchor() = default;
  virtual std::optional<Vec2> TryGetScreenPoint() const = 0;
};

// Its pivot is its lower left corner.
class UILootLabel : public Component {
 public:
  Vec2 Anchor;  // where its thing is, in the space of the labels

  void Show(IInteractable& target, ::Color color, const LocString& name);
  void Hide();
  void SetVisible(bool visible);
  void SetLook(float backgroundOpacity);
  void Place(Vec2 position);
  void RefreshSize(float scale, float room);  // scales down a label that is wider than `room`

  bool HasText() const { return _hasText; }
  ::Color Color() const;
  Vec2 Size() const;  // with its scale
  std::optional<Vec2> TryGetScreenPoint(const Camera* camera) const;

  void Describe(Fields& f) override;

 private:
  void SetText(std::string_view text);
  void Measure();
  void CollectRenderers();
  Vec3 GetTop() const;

  Ref<UiRect> _rect;
  Ref<UiGraphic> _background;
  Ref<UILocalizedLabel> _localized;
  Vec2 _padding{12, 3};

  Ref<Component> _target;
  Ref<ILootLabelAnchor> _ownAnchor;  // the target, if it is one
  std::vector<Ref<Renderer>> _renderers;
  Subscription _name;
  const Font* _measuredFont = nullptr;  // only compared, never dereferenced
  bool _hasText = false;
};
