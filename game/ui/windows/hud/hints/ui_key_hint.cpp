#include "game/ui/windows/hud/hints/ui_key_hint.hpp"

#include <cctype>

#include "engine/assets/assets.hpp"
#include "engine/data/checker.hpp"
#include "engine/input/action_bindings.hpp"
#include "engine/input/key_labels.hpp"
#include "engine/render/sprite.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/theme/ui_shape.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/ui/kit/devices/gamepad_icon.hpp"

REGISTER_TYPE(UIKeyHint);

namespace {
constexpr Color Ink = Color::FromBytes(0x15, 0x14, 0x1c), Marble = Color::FromBytes(0xf1, 0xe9, 0xd9);

struct Face {
  std::string_view Control, Text, Picture = {};
  Color Tint = Marble;
};
// Controls whose glyphs differ between the families of gamepads, in the order of GamepadIconButton.
constexpr std::string_view GlyphControls[]{"buttonSouth",  "buttonEast",    "buttonWest",  "buttonNorth",
                                           "leftShoulder", "rightShoulder", "leftTrigger", "rightTrigger",
                                           "start",        "select"};
constexpr Face PadFaces[]{{"leftStick", "L"},
                          {"leftStickPress", "LS"},
                          {"rightStickPress", "RS"},
                          {"dpad/up", {}, "icon-up"},
                          {"dpad/down", {}, "icon-down"},
                          {"dpad/left", {}, "icon-left"},
                          {"dpad/right", {}, "icon-right"}};
// Other keys show their label on the player's keyboard or, if it has none, the name of their control.
constexpr Face KeyFaces[]{{"escape", "Esc"},
                          {"leftButton", "LMB"},
                          {"rightButton", "RMB"},
                          {"upArrow", {}, "icon-up"},
                          {"downArrow", {}, "icon-down"}};

const ActionData* FindAction(const ActionBindings& bindings, std::string_view name) {
  for (auto& map : bindings.Data.Maps)
    if (auto found = std::ranges::find(map.Actions, name, &ActionData::Name); found != map.Actions.end())
      return &*found;
  return nullptr;
}

std::string Capitalised(std::string_view word) {
  std::string text(word);
  if (!text.empty()) text[0] = char(std::toupper(text[0]));
  return text;
}

std::string LabelOfKey(std::string_view control) {
  const auto key = ControlId::Parse(fmt::format("<Keyboard>/{}", control));
  const std::string label = key ? KeyLabels::Of(Key(key->Index)) : "";
  return label.empty() ? Capitalised(control) : label;
}

std::string_view WithoutDevice(std::string_view path) { return path.substr(path.find('/') + 1); }

// The first control of the group: "dpad/up", or "WASD" for a direction of four keys. Empty if there is none.
std::string ControlOf(const ActionData* action, std::string_view group) {
  if (!action) return {};
  for (auto& binding : action->Bindings) {
    if (std::ranges::find(binding.Groups, group) == binding.Groups.end()) continue;
    if (!binding.Path.empty()) return std::string(WithoutDevice(binding.Path));
    std::string keys;
    for (auto* key : {&binding.Up, &binding.Left, &binding.Down, &binding.Right})
      keys += LabelOfKey(WithoutDevice(*key));
    return keys;
  }
  return {};
}

Face FaceOf(std::span<const Face> faces, std::string_view control) {
  const auto found = std::ranges::find(faces, control, &Face::Control);
  return found != faces.end() ? *found : Face{control, control};
}

Ptr<Sprite> PictureOf(const Face& face) {
  return face.Picture.empty() ? nullptr : Assets::Load<Sprite>(face.Picture).WaitNow();
}
}  // namespace

void UIKeyHint::Describe(Fields& f) {
  f("bindings", _bindings, Fill::Required);
  f("glyphs", _glyphs, Fill::Required);
  f("action", _action, Fill::Required);
  f("padAction", _padAction);
  f("touchIcon", _touchIcon);
  f("cap", _cap, Fill::Required);
  f("letters", _letters, Fill::Required);
  f("picture", _picture, Fill::Required);
}

void UIKeyHint::Validate(Checker& check) const {
  for (const std::string& name : {_action, _padAction})
    check.Expect(name.empty() || !_bindings || FindAction(*_bindings, name), "names the unknown action " + name);
}

void UIKeyHint::OnMouseAndKeyboardInput() {
  const std::string control = ControlOf(FindAction(*_bindings, _action), "Keyboard");
  const Face face = FaceOf(KeyFaces, control);
  Show("key-cap", face.Text == control ? LabelOfKey(control) : std::string(face.Text), PictureOf(face), Ink);
  _followsDevice = KeyLabels::Changed.Subscribe(this, &UIKeyHint::OnMouseAndKeyboardInput);
}

void UIKeyHint::OnGamepadInput() {
  const std::string control = ControlOf(FindAction(*_bindings, _padAction.empty() ? _action : _padAction), "Gamepad");
  if (const auto* known = std::ranges::find(GlyphControls, control); known != std::end(GlyphControls)) {
    Show("pad-cap", {}, _glyphs->Get(GamepadIconButton(known - GlyphControls), GamepadIcon::Style()), Color::White);
    _followsDevice = GamepadIcon::StyleChanged.Subscribe(this, &UIKeyHint::OnGamepadInput);
    return;
  }
  const Face face = FaceOf(PadFaces, control);
  Show("pad-cap", face.Text, PictureOf(face), face.Tint);
}

void UIKeyHint::OnTouchScreenInput() { Show("pad-cap", {}, _touchIcon, Marble); }

void UIKeyHint::Show(Name look, std::string_view text, Ptr<Sprite> picture, Color tint) {
  _followsDevice = {};
  _cap->Object().SetActive(picture || !text.empty());
  _cap->SetStyle(look);
  _letters->Object().SetActive(!picture);
  _letters->SetText(text);
  _letters->SetTint(tint);
  _picture->Object().SetActive(bool(picture));
  _picture->Show(picture);
  _picture->SetTint(tint);
}
