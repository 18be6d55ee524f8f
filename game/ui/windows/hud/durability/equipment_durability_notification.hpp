// An icon that warns while the item in one slot is worn down or broken.
#pragma once
#include <optional>
#include <vector>

#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"

class EquipmentData;
class PlayerEquipmentSlot;
class Sprite;
class UiImage;
class UiText;

class EquipmentDurabilityNotification : public Component {
 public:
  // BrokenThreshold must stay below WornThreshold, since the broken state is only looked for among
  // worn items.
  static constexpr float BrokenThreshold = 0.001f, WornThreshold = 0.3f;
  static constexpr float PulseScale = 1.5f, PulseDuration = 1;
  static constexpr Color BrokenColor = Color::FromBytes(207, 40, 40), WornColor = Color::FromBytes(204, 106, 39);

  struct InactiveLook {  // of a weapon that isn't in the hero's hands
    float Brightness = 0.75f, Opacity = 1, Scale = 0.85f;
    bool Pulse = false;
    void Describe(Fields& f) {
      f("brightness", Brightness);
      f("opacity", Opacity);
      f("scale", Scale);
      f("pulse", Pulse);
    }
  };
  struct WeaponIcons {
    Ptr<Sprite> Sword, Dagger, Mace, Axe, Spear, Staff, Bow, Shield;
    const Ptr<Sprite>& For(Ref<EquipmentData> data) const;
    void Describe(Fields& f);
  };

  // May be called again to follow another slot. Without an inactiveLook, a weapon that is put away
  // warns just like one in use; without weaponIcons, the icon keeps its own picture.
  void Initialize(PlayerEquipmentSlot& slot, std::optional<InactiveLook> inactiveLook = {},
                  std::optional<WeaponIcons> weaponIcons = {});
  bool TracksHand() const { return _inactiveLook.has_value(); }

  void OnCreated() override;
  void Describe(Fields& f) override {
    f("icon", _icon, Fill::Child);
    f("label", _label);
    f("plate", _plate);
  }

 private:
  // All that Refresh applies, compared as a whole to detect a change. The defaults describe the
  // hidden icon.
  struct Look {
    bool Visible = false;
    Color Tint = Color::Clear;
    float Scale = 1;
    bool Pulse = false;
    friend bool operator==(const Look&, const Look&) = default;
  };
  void UpdateSlot();
  void UpdateDurability(float durability);
  Look WantedLook() const;
  void Refresh();

  Ref<UiImage> _icon;
  // Label and plate are optional, and Refresh skips them if they are missing.
  Ref<UiText> _label;
  Ref<SceneObject> _plate;  // a background, for icons that lie over the world

  Ref<PlayerEquipmentSlot> _slot;
  std::optional<InactiveLook> _inactiveLook;
  std::optional<WeaponIcons> _weaponIcons;
  Ptr<Sprite> _defaultSprite;
  std::optional<Color> _stateColor;  // nullopt while the item isn't worn down
  // Empty until the first Refresh, so that even a hidden look is applied then.
  std::optional<Look> _applied;
  Tween _animation;
  std::vector<Subscription> _slotWatches;
  // Replaced whenever the slot's item changes, while _slotWatches lasts until the next Initialize.
  Subscription _itemWatch;
};
