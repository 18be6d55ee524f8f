// Keeps the text beside it in the player's language. In those that run from right to left it stands at the other side.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class UiLabel : public Component {
 public:
  const LocString& Text() const { return _text; }
  void Show(LocString text);

  void OnCreated() override { Follow(); }
  void Describe(Fields& f) override { f("text", _text), f("mirrors", _mirrors); }

 private:
  void Follow();
  LocString _text;
  Subscription _subscription;
  bool _mirrors = true, _isMirrored = false;  // beside a picture it stays where it is
};
