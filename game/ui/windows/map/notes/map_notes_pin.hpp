// How a note looks on the map: a roundel in its colour, with its lines below it.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/scene_object.hpp"

class Sprite;
class UILocalizedLabel;
class UiGraphic;
class UiImage;

class MapNotesPin : public Component {
 public:
  // `text` identifies both lines: they are bound again only when it changes.
  void Set(Ptr<Sprite> icon, Color color, const std::string& text, LocString line1, LocString line2);
  void SetState(bool isSelected, bool showLabels);
  void Describe(Fields& f) override;

 private:
  Ref<UiGraphic> _outline, _glow;
  Ref<UiImage> _icon;
  Ref<SceneObject> _selected, _labels;
  Ref<UILocalizedLabel> _line1, _line2;
  float _glowAlpha = 0.45f;
  std::string _shown;
};
