// Show how full the bag or the storage is, with a button to enlarge it. Their look is the preset "capacity".
#pragma once
#include <string>

#include "engine/scene/component.hpp"
#include "game/save/schema/items/inventory.hpp"

class UILocalizedLabel;
class UiButton;

class CapacityIndicator : public Component {
 public:
  // "43/50", with the first number orange when nearly all room is used and red when all is. Only the coloured forms
  // have `colouredSlash`.
  static std::string CapacityText(int used, int total, std::string_view colouredSlash);

  void Describe(Fields& f) override;

 protected:
  struct Container {
    EquipmentCollection& Equipment;
    ObservableProperty<int>&Capacity, &AscensionLevel;
  };
  CapacityIndicator(std::string_view entry, std::string_view colouredSlash)
      : _entry(entry), _colouredSlash(colouredSlash) {}

  void Follow(const Container& container);
  virtual void OpenAscension() = 0;

 private:
  void UpdateInventoryCapacityLabel();
  void ShowWhetherItCanGrow();  // the button is hidden once the container has its full size

  Ref<UILocalizedLabel> _label;
  Ref<UiButton> _add;

  const std::string_view _entry, _colouredSlash;
  Ref<EquipmentCollection> _equipment;
  Ref<ObservableProperty<int>> _capacity, _ascensionLevel;
};

class InventoryCapacityIndicator : public CapacityIndicator {
 public:
  InventoryCapacityIndicator() : CapacityIndicator("Inventory Capacity", " / ") {}
  void OnCreated() override;

 private:
  void OpenAscension() override;
};

class StorageCapacityIndicator : public CapacityIndicator {
 public:
  StorageCapacityIndicator() : CapacityIndicator("Storage Capacity", "/") {}
  void OnCreated() override;

 private:
  void OpenAscension() override;
};
