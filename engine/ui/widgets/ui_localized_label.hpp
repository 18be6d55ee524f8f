// Keeps the UiText of its object in the player's language: its words, its font and the side to which it is aligned.
#pragma once
#include <string>
#include <string_view>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class Font;
class UiRect;
class UiText;

// The theme's preset "label" includes one, unless a template sets it to null. It can be used before its OnCreated.
class UILocalizedLabel : public Component {
 public:
  const LocString& Key() const { return _key; }
  // Shows this entry, and updates the text when the language or a value in it changes. An empty key keeps the current
  // text.
  void Subscribe(LocString key);
  void Unsubscribe() { Subscribe({}); }

  // Shows a plain text, until the subscribed entry changes. It reuses its memory, and does hardly anything if the text
  // is the same, so a counter may call it in every frame.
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
  bool _dontFlipAlignment = false;  // aligned to the same side in all languages, for example beside a picture
  bool _ignoreRtl = false;          // the same, for numbers
  bool _keyFromCode = false;

  Subscription _subscription;
  std::string _text;
  bool _knowsLanguage = false, _rtlEnabled = false, _farsi = false, _isMirrored = false;
  Ptr<Font> _ownFont;  // the label's font, kept while that of a language replaces it
};
