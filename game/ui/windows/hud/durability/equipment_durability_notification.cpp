/*
 * Turns the durability of the item in one slot into the look of a warning icon. Changes of the
 * slot, its item or the item's durability end in Refresh, which asks WantedLook for the look that
 * fits the present state and applies it only if it differs from the last one. Until Initialize has
 * attached a slot, the icon stays hidden.
 */
#include "game/ui/windows/hud/durability/equipment_durability_notification.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/items/equipment/durability_settings.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment_slot.hpp"

REGISTER_TYPE(EquipmentDurabilityNotification);

const Ptr<Sprite>& EquipmentDurabilityNotification::WeaponIcons::For(Ref<EquipmentData> data) const {
  const auto weapon = data.As<WeaponData>();
  // Equipment that isn't a weapon gets the sword, as does a weapon that passes none of the checks
  // below. The sprite returned may be empty, in which case UpdateSlot falls back to the default.
  if (!weapon) return Sword;
  if (weapon->IsShield()) return Shield;
  if (weapon->IsBow()) return Bow;
  if (weapon->IsDagger()) return Dagger;
  if (weapon->IsMace()) return Mace;
  if (weapon->IsAxe()) return Axe;
  if (weapon->IsSpear()) return Spear;
  return weapon->IsStaff() || weapon->IsWand() ? Staff : Sword;
}

void EquipmentDurabilityNotification::WeaponIcons::Describe(Fields& f) {
  f("sword", Sword);
  f("dagger", Dagger);
  f("mace", Mace);
  f("axe", Axe);
  f("spear", Spear);
  f("staff", Staff);
  f("bow", Bow);
  f("shield", Shield);
}

void EquipmentDurabilityNotification::OnCreated() {
  // Without a slot this hides the icon: no state colour is set, so WantedLook returns before it
  // reads the slot.
  if (!_slot) Refresh();
}

void EquipmentDurabilityNotification::Initialize(PlayerEquipmentSlot& slot, std::optional<InactiveLook> inactiveLook,
                                                 std::optional<WeaponIcons> weaponIcons) {
  _slot = &slot;
  _inactiveLook = inactiveLook;
  _weaponIcons = std::move(weaponIcons);
  // Stored only once, because on a second call the icon may already show a weapon's sprite.
  if (!_defaultSprite) _defaultSprite = _icon->Shown();
  _slotWatches.clear();
  _slotWatches.push_back(slot.EquippedItemChanged.Subscribe(this, [this](IEquipmentSlot&) { UpdateSlot(); }));
  // Without an inactive look, WantedLook doesn't ask whether the slot is active, so there is
  // nothing to watch.
  if (TracksHand()) {
    _slotWatches.push_back(slot.ActiveSelfChanged.Subscribe(this, [this] { Refresh(); }));
    _slotWatches.push_back(slot.Deactivator.StateChanged.Subscribe(this, [this](bool) { Refresh(); }));
  }
  UpdateSlot();
}

void EquipmentDurabilityNotification::UpdateSlot() {
  // The former item mustn't go on reporting its wear for this slot.
  _itemWatch = nullptr;
  if (_weaponIcons) {
    const Ptr<Sprite>& sprite = _weaponIcons->For(_slot->Data());
    _icon->Show(sprite ? sprite : _defaultSprite);
  }
  const auto durability = _slot->Item() ? _slot->Item()->Durability() : nullptr;
  if (!durability || !_slot->Data().As<IDurabilitySettings>()) {
    _stateColor.reset();
    Refresh();
    return;
  }
  _itemWatch = durability->ValueChanged.Subscribe(
      this, [this](const ObservablePropertyChangedEventArgs<float>& change) { UpdateDurability(change.NewValue); });
  UpdateDurability(durability->Value());
}

void EquipmentDurabilityNotification::UpdateDurability(float durability) {
  _stateColor.reset();
  // Both limits are inclusive: 0.5 sets no colour, 0.3 the worn one and 0.001 the broken one.
  if (durability <= WornThreshold) _stateColor = durability <= BrokenThreshold ? BrokenColor : WornColor;
  Refresh();
}

EquipmentDurabilityNotification::Look EquipmentDurabilityNotification::WantedLook() const {
  if (!_stateColor) return {};
  if (!_inactiveLook || _slot->IsActive()) return {.Visible = true, .Tint = *_stateColor, .Pulse = true};
  // Unpacked by position, so these names must keep the order of the fields in InactiveLook.
  const auto [brightness, opacity, scale, pulse] = *_inactiveLook;
  return {true, *_stateColor * Color{brightness, brightness, brightness, opacity}, scale, pulse};
}

void EquipmentDurabilityNotification::Refresh() {
  const Look look = WantedLook();
  if (std::exchange(_applied, look) == look) return;  // every blow wears the item, which mustn't restart the pulse
  for (Ref<UiGraphic> graphic : {Ref<UiGraphic>(_icon), Ref<UiGraphic>(_label)}) {
    if (!graphic) continue;
    graphic->SetEnabled(look.Visible);
    graphic->SetTint(look.Tint);
  }
  if (_plate) _plate->SetActive(look.Visible);
  // A pulse that is still running would overwrite the scale set next.
  _animation.Kill();
  Tf().SetLocalScale(Vec3::One * look.Scale);
  // The pulse starts from the look's own scale: 1 grows to 1.5, and 0.85 to 1.275.
  if (look.Pulse)
    _animation = Tweens::Scale(Tf(), Vec3::One * look.Scale * PulseScale, PulseDuration).Yoyo().TieTo(this);
}
