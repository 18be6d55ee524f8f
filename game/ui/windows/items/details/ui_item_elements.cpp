/*
 * Turns an item's elements into a row of badges. Both Present and Show replace the stored
 * elements, then one pass over the icon asset fills badges from the front and switches off those
 * left over. Since the pass follows the asset's entries, the order in which elements were
 * collected has no effect on the badges.
 */
#include "game/ui/windows/items/details/ui_item_elements.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/items/definitions/item_elements.hpp"

REGISTER_TYPE(ElementIcons);
REGISTER_TYPE(UIItemElements);

void ElementIcons::Entry::Describe(Fields& f) {
  f("element", Element);
  f("icon", Icon, Fill::Required);
  f("color", Color);
}
void ElementIcons::Describe(Fields& f) { f("entries", _entries); }

void UIItemElements::Present(Ref<IInventoryItem> item) {
  _elements.clear();
  ItemElements::CollectElements(item, _elements);
  ShowBadges();
}

void UIItemElements::Show(std::span<const DamageType> elements) {
  _elements.assign(elements.begin(), elements.end());
  ShowBadges();
}

void UIItemElements::ShowBadges() {
  size_t shown = 0;
  for (auto& entry : _icons->Entries()) {
    if (shown == _badges.size()) break;
    // A skipped entry uses up no badge, so no gaps appear: if only entries 0 and 2 match, they
    // take badges 0 and 1, and HideFrom(2) hides the rest.
    if (!Has(entry.Element)) continue;
    const Badge& badge = _badges[shown++];
    badge.Icon->Show(entry.Icon);
    badge.Icon->SetTint(entry.Color);
    badge.Root->SetActive(true);
  }
  HideFrom(shown);
}

bool UIItemElements::Has(DamageType family) const {
  return std::ranges::any_of(_elements, [&](DamageType element) { return element.Is(family); });
}

void UIItemElements::HideFrom(size_t first) {
  for (size_t i = first; i < _badges.size(); ++i) _badges[i].Root->SetActive(false);
}

void UIItemElements::Badge::Describe(Fields& f) {
  f("root", Root, Fill::Required);
  f("icon", Icon, Fill::Required);
}
void UIItemElements::Describe(Fields& f) {
  f("icons", _icons, Fill::Required);
  f("badges", _badges);
}
