// Keeps the text beside it in the player's language, with the font and the direction that this needs.
#pragma once
#include "engine/localisation/loc_asset.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class UiText;

class UiLabel : public Component {
 public:
  const LocString& Text() const { return _text; }
  void Show(LocString text);

  void OnCreated() override;
  void Describe(Fields& f) override { f("text", _text); }

 private:
  void Follow();
  LocString _text;
  Subscription _subscription;
};
