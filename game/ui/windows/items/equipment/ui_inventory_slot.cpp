/*
 * Mirrors one of the player's equipment slots: its icon, background, durability bar and repair
 * button. Initialize binds the slot and subscribes to its changes, each of which makes UpdateSlot
 * refresh the whole view. Durability has a subscription of its own, renewed on each refresh, so
 * that wear alone updates just the bar and the repair offer. Initialize has to come before Repair
 * or any refresh, since they dereference _slot.
 */
#include "game/ui/windows/items/equipment/ui_inventory_slot.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/economy/shop/rewarded_ad_button.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/durability_settings.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment_slot.hpp"
#include "game/ui/windows/hud/durability/equipment_durability_notification.hpp"
#include "game/ui/windows/items/item_actions.hpp"

REGISTER_TYPE(UIInventorySlot);

static constexpr float DimmedAlpha = 0.5f;

void UIInventorySlot::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("category", _category);
  f("emptyIcon", _emptyIcon, Fill::Required);
  f("icon", _icon, Fill::Required);
  f("background", _background, Fill::Required);
  f("selection", _selection);
  f("durabilitySlider", _durabilitySlider);
  f("repairRewardedButton", _repairRewardedButton);
  f("repairSfx", _repairSfxRef);
  f("durabilityNotification", _durabilityNotification);
}

void UIInventorySlot::OnCreated() {
  if (_repairRewardedButton) _repairRewardedButton->RewardReceived.Add(this, &UIInventorySlot::Repair);
}

void UIInventorySlot::Initialize(PlayerEquipmentSlot& slot) {
  // Only the address is kept, so the slot must live as long as this view uses it.
  _slot = &slot;
  _slotWatch = slot.EquippedItemChanged.Subscribe(this, [this](IEquipmentSlot&) { UpdateSlot(); });
  // The item's style depends on its modifiers, which a seal can change while the hero wears the item.
  _contentWatch = slot.ItemContentChanged.Subscribe(this, [this](auto&) { UpdateSlot(); });
  if (_durabilityNotification) _durabilityNotification->Initialize(slot);
  UpdateSlot();
}

void UIInventorySlot::UpdateSlot() {
  // The item counts only if the slot has data too; otherwise the slot is drawn as empty.
  const Ptr<IInventoryItem> item = _slot->Data() ? _slot->Item() : nullptr;
  _emptyIcon->SetActive(!item);
  _icon->Object().SetActive(bool(item));
  ShowDurability(item.Get());
  // Saved once, before the first tint is applied. Read on a later refresh, it could be the colour
  // of an item's style, and an empty slot would then keep that colour.
  if (!_initialBackgroundColor) _initialBackgroundColor = _background->Tint();
  const auto style = item ? item->ItemStyle() : nullptr;
  _background->SetTint(style ? style->BackgroundColor() : *_initialBackgroundColor);
  OfferRepair(item.Get());
  if (item) ShowIcon(item).Detach();
}

void UIInventorySlot::OfferRepair(const IInventoryItem* item) {
  if (!_repairRewardedButton) return;
  // This view adds and removes only its own entry in the Disabler, so another holder can still
  // keep the button hidden. OfferRepair runs on every change of durability, and the Contains check
  // below prevents a second entry for the same view.
  if (item && ItemActions::OffersRewardedRepair(*item))
    _repairRewardedButton->Disabler.TryDeactivate(this);
  else if (!_repairRewardedButton->Disabler.Contains(this))
    _repairRewardedButton->Disabler.Activate(this);
  // Done here too, since the button follows its Disabler only after its own OnCreated.
  _repairRewardedButton->Object().SetActive(!_repairRewardedButton->Disabler.IsActive());
}

void UIInventorySlot::Repair() {
  const Ptr<IInventoryItem> item = _slot->Item();
  // The slot may have been emptied by the time the reward arrives.
  if (!item) return;
  ItemActions::Repair(*item, _repairSfxRef);
  const std::string slot = _slot->Name.empty() ? "slot" : _slot->Name, itemName = ItemActions::NameForAnalytics(*item);
  FirebaseAnalyticsProvider::Send("RepairSlot_Rewarded", {{"slot", slot}, {"itemName", itemName}});
  FirebaseAnalyticsProvider::SendRewardedWatched("RepairSlot", slot + ":" + itemName);
}

void UIInventorySlot::ShowDurability(const IInventoryItem* item) {
  // Comes before the early returns, so that the bar stops following the previous item even if the
  // new one has no durability.
  _durabilityWatch = nullptr;
  if (!_durabilitySlider) return;
  // Null for an empty slot and for an item whose data has no durability settings; the bar is then
  // hidden together with its frame.
  const auto durability = item && item->Data<IDurabilitySettings>() ? item->Durability() : nullptr;
  _durabilitySlider->Tf().Parent()->Object().SetActive(bool(durability));  // its frame
  if (!durability) return;
  auto show = [this](const auto& change) {
    // The fill stays between 0 and 1: a value of 1.2 shows a full bar.
    _durabilitySlider->SetFill(Clamp01(change.NewValue));
    OfferRepair(_slot->Item().Get());
  };
  _durabilityWatch = durability->ValueChanged.Subscribe(this, show);
  // Draws the present value through the same handler, without waiting for the first change.
  show(durability->ToArgs());
}

Task<> UIInventorySlot::ShowIcon(Ptr<IInventoryItem> item) {
  const Ptr<Sprite> icon = co_await item->IconProvider();
  // The slot may have received another item while the icon was loading. Without this comparison, a
  // slow icon of the old item could replace that of the new one.
  if (Alive() && _slot && _slot->Item() == item) _icon->Show(icon);
}

ISlotFilter::Predicate UIInventorySlot::Filter() const {
  const auto filter = Find<ISlotFilter>();
  // Null means that no filter was found for this slot, so a caller has to check before it calls
  // the predicate.
  return filter ? filter->Filter() : nullptr;
}

void UIInventorySlot::SetIsSelected(bool selected) {
  _isSelected = selected;
  if (_selection) _selection->SetActive(selected);
}

// Read from the alpha, not from a flag of its own: 0.5 counts as dimmed, and so does any other
// value below 1.
bool UIInventorySlot::IsDimmed() const { return _canvasGroup->Alpha() < 1; }

void UIInventorySlot::SetIsDimmed(bool dimmed) { _canvasGroup->SetAlpha(dimmed ? DimmedAlpha : 1); }
