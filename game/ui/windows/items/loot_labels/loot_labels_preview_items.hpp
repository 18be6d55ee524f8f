// The sample items whose labels the settings show as a preview.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/asset.hpp"

class IInventoryItem;
class ItemData;
class ItemModifierBase;

class LootLabelsPreviewItems : public Asset {
 public:
  Ptr<IInventoryItem> Create(size_t index) const;  // wraps around after the last sample; null if there are none
  void Describe(Fields& f) override { f("items", _items); }

 private:
  struct PreviewModifierValue {
    std::string Key;
    float Amount = 0;
    void Describe(Fields& f);
  };
  struct PreviewModifier {
    Ptr<ItemModifierBase> Data;
    bool IsLocked = false;
    std::vector<PreviewModifierValue> Values;
    void Describe(Fields& f);
  };
  struct PreviewItem {
    Ptr<ItemData> Data;
    std::vector<PreviewModifier> Modifiers;
    Ptr<IInventoryItem> Create() const;
    void Describe(Fields& f);
  };

  std::vector<PreviewItem> _items;
};
