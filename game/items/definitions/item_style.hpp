// The styles in which items are shown, with their colours: six tiers from normal to legendary, and three others.
#pragma once
#include "engine/assets/asset.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"

class ItemStyle : public Asset {
 public:
  const ::Guid& Guid() const { return _guid; }
  const LocString& StyleName() const { return _styleName; }
  Color BackgroundColor() const { return _backgroundColor; }  // of a cell
  Color GradientColor() const { return _gradientColor; }
  Color HeaderBackgroundColor() const { return _headerBackgroundColor; }  // of the details
  Color HeaderGradientColor() const { return _headerGradientColor; }
  Color HeaderDecoColor() const { return _headerDecoColor; }

  void Describe(Fields& f) override;

 private:
  ::Guid _guid;
  LocString _styleName;
  Color _backgroundColor, _gradientColor, _headerBackgroundColor, _headerGradientColor, _headerDecoColor;
};

// There is one, in Facade::ItemStylesCollection.
class ItemStylesCollection : public Asset {
 public:
  static constexpr int MaxEquipmentStylesCount = 6;

  Ref<ItemStyle> Normal() const { return _normal; }
  Ref<ItemStyle> Magic() const { return _magic; }
  Ref<ItemStyle> Rare() const { return _rare; }
  Ref<ItemStyle> Unique() const { return _unique; }
  Ref<ItemStyle> Mythic() const { return _mythic; }
  Ref<ItemStyle> Legendary() const { return _legendary; }
  Ref<ItemStyle> Relic() const { return _relic; }
  Ref<ItemStyle> Quest() const { return _quest; }
  Ref<ItemStyle> Currency() const { return _currency; }

  Ref<ItemStyle> GetDowngradedStyle(Ref<ItemStyle> style) const;  // the next lower style of equipment, or null

  void Describe(Fields& f) override;

 private:
  Ptr<ItemStyle> _normal, _magic, _rare, _unique, _mythic, _legendary, _relic, _quest, _currency;
};
