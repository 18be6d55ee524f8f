// The picture of a gamepad's button, as the family of the gamepad in use has it.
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
  Ptr<Sprite> Get(GamepadIconButton button, GamepadIconStyle style) const;  // none without an entry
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

  // One style for the whole game: the player's setting, or else that of the gamepad.
  static void Observe(ObservableProperty<GamepadIconsPreset>& preset);
  static GamepadIconStyle Style();
  static inline Event<> StyleChanged;
  static GamepadIconStyle Detect(const DeviceDescription& description);
  static DebugBrand CurrentDebugGamepadBrand();  // in place of what is detected
  static void SetDebugGamepadBrand(DebugBrand brand);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Apply();

  Ref<UiImage> _image;
  Ptr<GamepadIconsTable> _table;
  GamepadIconButton _button{};
};
