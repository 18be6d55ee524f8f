// The windows in which the player buys more room, for the hero's bag or for the storage that all heroes share.
#pragma once
#include <vector>

#include "game/core/observable_property.hpp"
#include "game/items/reward.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class UIAscensionCost;
class UILocalizedLabel;

struct AscendingContainer {
  static AscendingContainer Bag();
  static AscendingContainer Storage();

  ObservableProperty<int>& AscensionLevel;
  ObservableProperty<int>& Capacity;
  int TotalCapacity;
};

// Shows one step of a container: its room before and after, and a star for each ascension.
class CapacityStepWindow : public KorvaneWindow {
 public:
  static constexpr int MaxLevel = 5, SlotsPerLevel = 25;
  void Describe(Fields& f) override;

 protected:
  virtual AscendingContainer Container() const = 0;
  void ShowStepFrom(int capacity);

 private:
  void PaintStars();

  Ref<Transform> _ascendingStars;
  Ref<UILocalizedLabel> _from, _to;
};

class CapacityAscensionWindow : public CapacityStepWindow {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  virtual void OpenConfirmation() const = 0;

 private:
  void Ascend();

  Ref<UiButton> _ascend;
  Ref<SceneObject> _alreadyMaxAscensionLevel;
  Ref<UIAscensionCost> _cost;
  std::vector<Ref<SceneObject>> _hideWhenMaxLevel;
  CurrencyAmount _price;  // of the first step, like the resources; both grow with the level
  std::vector<Reward> _requiredResources;
};

class CapacityConfirmationWindow : public CapacityStepWindow {
 public:
  void OnCreated() override;
};

class Window_InventoryAscension : public CapacityAscensionWindow {
 public:
  void OnCreated() override;

 private:
  AscendingContainer Container() const override { return AscendingContainer::Bag(); }
  void OpenConfirmation() const override;
};

class Window_StorageAscension : public CapacityAscensionWindow {
  AscendingContainer Container() const override { return AscendingContainer::Storage(); }
  void OpenConfirmation() const override;
};

class Window_InventoryAscensionConfirmation : public CapacityConfirmationWindow {
  AscendingContainer Container() const override { return AscendingContainer::Bag(); }
};

class Window_StorageAscensionConfirmation : public CapacityConfirmationWindow {
  AscendingContainer Container() const override { return AscendingContainer::Storage(); }
};
