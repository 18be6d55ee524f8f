// Keeps the text beside it in the player's language: its words, its font and the side at which it stands.
#pragma once
#include <string>
#include <string_view>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class Font;
class UiRect;
class UiText;

// Every label of the theme's presets has one. It can be used before it has woken.
class UILocalizedLabel : public Component {
 public:
  const LocString& Key() const { return _key; }
  // Shows this entry and follows the language and the values in it. With an empty one it keeps what it shows.
  void Subscribe(LocString key);
  void Unsubscribe() { Subscribe({}); }

  // A plain text, which stays until a bound entry changes. An equal one costs nothing and none needs new memory: a
  // counter may write its string in every frame.
  void SetText(std::string_view text);
  void Clear() {
    Unsubscribe();
    SetText({});
  }
  void Reapply();

  UiText& Label() const;
  UiRect& RectTransform() const;

  void OnCreated() override;
  void Describe(Fields& f) override;

  UILocalizedLabel();
  ~UILocalizedLabel() override;

 private:
  void FollowLanguage();
  void UseFontOfLanguage();
  void Render();

  LocString _key;
  bool _dontFlipAlignment = false;  // beside a picture it stays where it is
  bool _ignoreRtl = false;          // for numbers and names: turned only if they have such letters, never moved
  bool _keyFromCode = false;

  Subscription _subscription;
  std::string _text;
  bool _knowsLanguage = false, _rtlEnabled = false, _farsi = false, _isMirrored = false;
  Ptr<Font> _ownFont;  // while that of a language has its place
};
