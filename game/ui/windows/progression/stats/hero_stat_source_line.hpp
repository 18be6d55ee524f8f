// One line of a stat's card: an icon in a coloured slot, a name, how the value is calculated, and the value.
#pragma once
#include <variant>

#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"

class IInventoryItem;
class Sprite;
class UILocalizedLabel;
class UiButton;
class UiGraphic;
class UiImage;

// The layout makes it as high as its texts need, up to _maxLines lines of text each. Instances are reused:
// Set resets all but slot and icon.
class HeroStatSourceLine : public Component {
 public:
  using Words = std::variant<std::string, LocString>;
  static void Write(UILocalizedLabel& label, const Words& words, Color color);

  void Set(const Words& name, Color nameColor, std::string value, Color valueColor);
  void SetValue(LocString value);
  void SetDetail(const Words& detail);     // an empty one is hidden
  void SetItem(Ptr<IInventoryItem> item);  // a tap opens its details
  void SetSlot(Color background, Color gradient);
  void SetNeutralSlot() { SetSlot(_neutralSlotColor, Color::Clear); }
  void SetIcon(Ptr<Sprite> sprite, Color color);
  Task<> SetIcon(Task<Ptr<Sprite>> sprite);  // is dropped if the line has got another icon meanwhile

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void LimitLines(UILocalizedLabel& label) const;

  Ref<UiButton> _button;
  Ref<UiGraphic> _hitArea, _slotBackground, _slotGradient;
  Ref<UiImage> _icon;
  Ref<UILocalizedLabel> _name, _detail, _value;
  int _maxLines = 2;
  Color _neutralSlotColor{0.17f, 0.15f, 0.19f, 1};

  int _iconVersion = 0;
  Ptr<IInventoryItem> _item;
};
