// A large picture of one item of a pack. It bobs in front of a ring that slowly turns.
#pragma once
#include "engine/scene/component.hpp"

class IInventoryItem;
class UILocalizedLabel;
class UiImage;
class UiRect;

class UIPackShowcase : public Component {
 public:
  void Show(Ptr<IInventoryItem> item);  // null: changes nothing

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> ShowIcon(Ptr<IInventoryItem> item);

  Ref<UiImage> _icon;
  Ref<UILocalizedLabel> _name;
  Ref<UiRect> _ring;
  float _bobHeight = 14, _bobDuration = 2, _ringTurnDuration = 120;
  int _version = 0;  // counts the calls of Show; an icon that loads after a newer call is dropped
};
