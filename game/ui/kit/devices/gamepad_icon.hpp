// The icon of a gamepad button, in the style of the connected gamepad.
#pragma once
#include "engine/assets/assets.hpp"
#include "engine/scene/component.hpp"
#include "game/save/schema/settings/settings.hpp"

class Sprite;
class UiImage;
struct DeviceDescription;

enum class GamepadIconButton {
  South,
  East,
  West,
  North,
  LeftShoulder,
  RightShoulder,
  LeftTrigger,
  RightTrigger,
  Start,
  Select
};
enum class GamepadIconStyle { Xbox, PlayStation };

class GamepadIconsTable : public Asset {
 public:
  Ptr<Sprite> Get(GamepadIconButton button, GamepadIconStyle style) const;  // null if there is no entry for the button
  void Describe(Fields& f) override { f("entries", _entries); }

 private:
  struct Entry {
    GamepadIconButton Button{};
    Ptr<Sprite> Xbox, PlayStation;
    void Describe(Fields& f);
  };
  std::vector<Entry> _entries;
};

class GamepadIcon : public Component {
 public:
  enum class DebugBrand { Unset, Xbox, PlayStation };

  // Sets the style for the whole game: that of the player's setting or, if this is automatic, of the connected gamepad.
  static void Observe(ObservableProperty<GamepadIconsPreset>& preset);
  static GamepadIconStyle Style();
  static inline Event<> StyleChanged;
  static GamepadIconStyle Detect(const DeviceDescription& description);
  static DebugBrand CurrentDebugGamepadBrand();  // a developer's choice, used instead of the detected style
  static void SetDebugGamepadBrand(DebugBrand brand);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Apply();

  Ref<UiImage> _image;
  Ptr<GamepadIconsTable> _table;
  GamepadIconButton _button{};
};
