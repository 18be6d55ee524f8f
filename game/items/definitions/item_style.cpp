/*
 * Binds the colours of each style and the table of styles, and steps down the ladder of equipment
 * tiers.
 */
#include "game/items/definitions/item_style.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(ItemStyle);
REGISTER_TYPE(ItemStylesCollection);

void ItemStyle::Describe(Fields& f) {
  // DropSetting files its counters in the save under this guid, so a changed guid starts them
  // afresh.
  f("guid", _guid, Fill::Required);
  f("styleName", _styleName);
  f("backgroundColor", _backgroundColor);
  f("gradientColor", _gradientColor);
  f("headerBackgroundColor", _headerBackgroundColor);
  f("headerGradientColor", _headerGradientColor);
  f("headerDecoColor", _headerDecoColor);
}

Ref<ItemStyle> ItemStylesCollection::GetDowngradedStyle(Ref<ItemStyle> style) const {
  // From worst to best. Normal has nothing below it, and relic, quest and currency aren't on the
  // ladder, so all four give null, which ends a loop that steps down.
  const Ref<ItemStyle> ladder[MaxEquipmentStylesCount] = {_normal, _magic, _rare, _unique, _mythic, _legendary};
  for (size_t step = 1; step < std::size(ladder); ++step)
    if (style == ladder[step]) return ladder[step - 1];
  return nullptr;
}

void ItemStylesCollection::Describe(Fields& f) {
  f("normal", _normal, Fill::Required);
  f("magic", _magic, Fill::Required);
  f("rare", _rare, Fill::Required);
  f("unique", _unique, Fill::Required);
  f("mythic", _mythic, Fill::Required);
  f("legendary", _legendary, Fill::Required);
  f("relic", _relic, Fill::Required);
  f("quest", _quest, Fill::Required);
  f("currency", _currency, Fill::Required);
}
