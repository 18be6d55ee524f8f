// One thing of a pack, large: it bobs before a ring that slowly turns.
#pragma once
#include "engine/scene/component.hpp"

class IInventoryItem;
class UILocalizedLabel;
class UiImage;
class UiRect;

class UIPackShowcase : public Component {
 public:
  void Show(Ptr<IInventoryItem> item);  // none: it stays as it is

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> ShowIcon(Ptr<IInventoryItem> item);

  Ref<UiImage> _icon;
  Ref<UILocalizedLabel> _name;
  Ref<UiRect> _ring;
  float _bobHeight = 14, _bobDuration = 2, _ringTurnDuration = 120;
  int _version = 0;  // of what is shown: an icon that comes after it has changed is dropped
};
