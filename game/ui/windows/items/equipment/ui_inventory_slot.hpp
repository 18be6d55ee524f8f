// The tile of one of the hero's slots, which follows what he wears there. Its look is the preset "item-slot".
#pragma once
#include <optional>

#include "engine/assets/asset_ref.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "game/items/definitions/item_category.hpp"
#include "game/ui/windows/items/filters/slot_filters.hpp"

class AudioEffect;
class EquipmentDurabilityNotification;
class PlayerEquipmentSlot;
class RewardedAdButton;
class UiButton;
class UiGraphic;
class UiGroup;
class UiImage;

class UIInventorySlot : public Component {
 public:
  void Initialize(PlayerEquipmentSlot& slot);
  PlayerEquipmentSlot& Slot() const { return *_slot; }
  Ref<UiButton> Button() const { return _button; }
  ::ItemCategory ItemCategory() const { return _category; }  // of the items that fit
  ISlotFilter::Predicate Filter() const;                     // null if all items of the category fit

  bool IsSelected() const { return _isSelected; }
  void SetIsSelected(bool selected);
  bool IsDimmed() const;
  void SetIsDimmed(bool dimmed);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void UpdateSlot();
  void ShowDurability(const IInventoryItem* item);
  void OfferRepair(const IInventoryItem* item);
  void Repair();
  Task<> ShowIcon(Ptr<IInventoryItem> item);

  Ref<UiButton> _button;
  Ref<UiGroup> _canvasGroup;
  Ref<SceneObject> _emptyIcon, _selection;
  Ref<UiImage> _icon, _durabilitySlider;
  Ref<UiGraphic> _background;
  ::ItemCategory _category;
  Ref<RewardedAdButton> _repairRewardedButton;
  AssetRef<AudioEffect> _repairSfxRef;
  Ref<EquipmentDurabilityNotification> _durabilityNotification;

  Ref<PlayerEquipmentSlot> _slot;
  Subscription _slotWatch, _contentWatch, _durabilityWatch;
  std::optional<Color> _initialBackgroundColor;
  bool _isSelected = false;
};
