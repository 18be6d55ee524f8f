// The card in the window of content packs, with its title, texts and buttons. It only shows what it is given.
#pragma once
#include "engine/data/members.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class Sprite;
class UILocalizedLabel;
class UiButton;
class UiImage;
class UiRect;
class UiSlider;

// The content of the card in one view. A text that isn't set is hidden.
struct ContentPackPage {
  enum class Shape : uint8_t { Tall, Low };

  struct Button {
    LocString Title, Size;
  };
  struct Room {
    LocString Needed, Free;
  };
  struct TwoWays {  // two choices for a download: only the requested packs, or everything
    LocString ThisOnly, ThisOnlySize, EverythingSize;
    bool IsThereMore = false;
  };

  Shape Card = Shape::Tall;
  LocString Title;
  Name Icon;  // beside the title
  LocString Place, Message;
  bool HasBar = false;
  LocString Note;
  std::optional<Room> Space;
  LocString Code, Size;
  LocString Secondary;
  Button Primary;
  LocString Cancel;
  std::optional<TwoWays> Ways;  // if set, these buttons replace the ones above
};

class ContentPackCard : public Component {
 public:
  void Show(const ContentPackPage& page);
  void ShowBar(float share);
  void BindBar(const LocString& text);

  UiButton& NotNow() const { return *_notNow; }
  UiButton& Everything() const { return *_everything; }
  UiButton& ThisOnly() const { return *_thisOnly; }
  UiButton& Cancel() const { return *_cancel; }
  UiButton& Secondary() const { return *_secondary; }
  UiButton& Primary() const { return *_primary; }
  // Returns the button that gets the focus first: one that continues, if there is any. Null if no button is shown.
  SceneObject* FirstButton() const;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void ShowButtons(const ContentPackPage& page);

  Ref<UiRect> _card;
  float _height = 0, _progressHeight = 610;
  Members<Ptr<Sprite>> _icons;
  Ref<UILocalizedLabel> _heading;
  Ref<UiImage> _titleIcon;

  Ref<UILocalizedLabel> _place, _message, _barLabel, _note, _spaceNeeded, _spaceFree, _code, _size;
  Ref<UiSlider> _bar;
  Ref<SceneObject> _space;

  Ref<SceneObject> _doorButtons, _buttons;
  Ref<UiButton> _notNow, _everything, _thisOnly, _cancel, _secondary, _primary;
  Ref<UILocalizedLabel> _everythingSize, _thisOnlyTitle, _thisOnlySize;
  Ref<UILocalizedLabel> _cancelText, _secondaryText, _primaryText, _primaryTitle, _primarySize;
  Ref<SceneObject> _primaryTwoLines;
};
