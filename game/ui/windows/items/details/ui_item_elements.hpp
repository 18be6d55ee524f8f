// The badges on an item's cell that show which elements it has.
#pragma once
#include <span>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/data/fields.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "game/combat/damage/damage_type.hpp"

class IInventoryItem;
class Sprite;
class UiImage;

// The order of its entries is that of the badges.
class ElementIcons : public Asset {
 public:
  struct Entry {
    DamageType Element;
    Ptr<Sprite> Icon;
    ::Color Color;
    void Describe(Fields& f);
  };
  const std::vector<Entry>& Entries() const { return _entries; }
  void Describe(Fields& f) override;

 private:
  std::vector<Entry> _entries;
};

// Its template is "ItemElements".
class UIItemElements : public Component {
 public:
  void Present(Ref<IInventoryItem> item);           // shows at most as many elements as there are badges
  void Show(std::span<const DamageType> elements);  // for elements that are already collected
  bool Has(DamageType family) const;
  void Hide() { HideFrom(0); }

  void Describe(Fields& f) override;

 private:
  struct Badge {
    Ref<SceneObject> Root;
    Ref<UiImage> Icon;
    void Describe(Fields& f);
  };
  void ShowBadges();
  void HideFrom(size_t first);

  Ptr<ElementIcons> _icons;
  std::vector<Badge> _badges;
  std::vector<DamageType> _elements;
};
