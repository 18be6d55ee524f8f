// Binds a button, a toggle or a slider to an operation of the character creator: {"does": "SetSkinToneIndex"}.
#include "engine/ui/widgets/ui_slider.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/ui/creator/simple_character_creator.hpp"

namespace {
using Creator = SimpleCharacterCreator;
// One row of the table: the name used in "does", and a function with a uniform signature, so that
// methods taking an int, a bool or nothing fit side by side.
struct CreatorOperation {
  Name Id;
  void (*Run)(Creator&, float);
};

// The cast cuts off the fraction, so 1.9 becomes 1. For a method that takes a bool, such as
// ChangeGender, 0 is false and another whole number is true.
template <auto Method> void WithIndex(Creator& creator, float value) { (creator.*Method)(int(value)); }
// The value is dropped, so a toggle bound this way runs the method both when it goes on and when
// it goes off.
template <auto Method> void WithoutValue(Creator& creator, float) { (creator.*Method)(); }

// A new operation needs just a row here. The camera's two are lambdas because they belong to
// Camera and need the unrounded value.
constexpr CreatorOperation CreatorOperations[]{
    {"ChangeMainPage", WithIndex<&Creator::ChangeMainPage>},
    {"ChangeToPage", WithIndex<&Creator::ChangeToPage>},
    {"ChangeCreature", WithIndex<&Creator::ChangeCreature>},
    {"ChangeGender", WithIndex<&Creator::ChangeGender>},
    {"ChangeHeadTrack", WithIndex<&Creator::ChangeHeadTrack>},
    {"ChangeTargetCamRot", [](Creator& creator, float value) { creator.Camera.ChangeTargetCamRot(value); }},
    {"ChangeCameraZoom", [](Creator& creator, float value) { creator.Camera.ChangeCameraZoom(value); }},
    {"RandomizeCharacter", WithoutValue<&Creator::RandomizeCharacter>},
    {"ButtonForwardCall", WithIndex<&Creator::ButtonForwardCall>},
    {"ButtonBackwardCall", WithIndex<&Creator::ButtonBackwardCall>},
    {"ToggleColorPicker", WithIndex<&Creator::ToggleColorPicker>},
    {"TogglePaint", WithoutValue<&Creator::TogglePaint>},
    {"SetBodyColorIndex", WithIndex<&Creator::SetBodyColorIndex>},
    {"SetBodyColorIndexAbsolute", WithIndex<&Creator::SetBodyColorIndexAbsolute>},
    {"SetSkinToneIndex", WithIndex<&Creator::SetSkinToneIndex>},
    {"SetClothingColor", WithIndex<&Creator::SetClothingColor>},
    {"TurnOffClothing", WithIndex<&Creator::TurnOffClothing>},
    {"TurnOnClothing", WithoutValue<&Creator::TurnOnClothing>},
    {"SetHairColorIndex", WithIndex<&Creator::SetHairColorIndex>},
    {"SetEyeColorIndex", WithIndex<&Creator::SetEyeColorIndex>},
    {"ChangeEyeProfile", WithoutValue<&Creator::ChangeEyeProfile>},
    {"PlayCharacterAnimation", WithIndex<&Creator::PlayCharacterAnimation>},
    {"PlayDemoAnimation", WithIndex<&Creator::PlayDemoAnimation>},
    {"WarnRagdoll", WithoutValue<&Creator::WarnRagdoll>},
    {"EnableRagdoll", WithoutValue<&Creator::EnableRagdoll>},
};
}  // namespace

class CreatorControl : public Component {
 public:
  // The argument depends on the control: a button gives `with` or its place among its siblings,
  // read at the click, so reordering the buttons changes what they do. A toggle gives 1 or 0, and
  // a slider its own value.
  void OnCreated() override {
    if (const auto button = Find<UiButton>())
      button->Clicked.Add(this, [this] { Run(float(_with.value_or(Tf().SiblingIndex()))); });
    if (const auto toggle = Find<UiToggle>()) toggle->Changed.Add(this, [this](bool isOn) { Run(isOn ? 1 : 0); });
    if (const auto slider = Find<UiSlider>()) slider->Changed.Add(this, &CreatorControl::Run);
  }
  void Describe(Fields& f) override {
    f("does", _does);
    f("with", _with);
  }
  void Validate(Checker& check) const override {
    check.Expect(Operation(), fmt::format("does \"{}\", which the creator can't", _does.Text()));
  }

 private:
  // Null if no row has the name; Validate reports that, and Run ignores it.
  const CreatorOperation* Operation() const {
    const auto* found = std::ranges::find(CreatorOperations, _does, &CreatorOperation::Id);
    return found == std::end(CreatorOperations) ? nullptr : found;
  }
  // The creator is looked up at each event, and without one above this object nothing happens.
  void Run(float value) {
    if (const auto creator = FindAbove<Creator>(); creator && Operation()) Operation()->Run(*creator, value);
  }

  Name _does;
  std::optional<int> _with;  // the argument for a button's click; by default its index among its siblings
};
REGISTER_TYPE(CreatorControl);
