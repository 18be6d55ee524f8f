// Which controls drive which actions: read from JSON.
//
//   {"name": "Block", "kind": "Button", "bindings": [{"path": "<Gamepad>/leftShoulder", "groups": ["Gamepad",
//   "Touch"]}]}
#pragma once
#include <string>
#include <vector>

#include "engine/data/fields.hpp"

enum class ActionKind : uint8_t {
  Button,       // started and performed when it is pressed, cancelled when it is let go
  PassThrough,  // performed at every change, even at the release
  Value,        // started when it leaves zero, performed at every change, but at zero cancelled instead
};

struct BindingData {
  std::string Path;  // one control; or, for a direction made of four keys:
  std::string Up, Down, Left, Right;
  std::vector<std::string> Groups;  // ControlScheme::Group of each scheme that the binding belongs to

  void Describe(Fields& f) {
    f("path", Path);
    f("up", Up);
    f("down", Down);
    f("left", Left);
    f("right", Right);
    f("groups", Groups);
  }
};

struct ActionData {
  std::string Name;
  ActionKind Kind = ActionKind::Button;
  bool OnPress = false;  // for a Value that is performed only once, when it is pushed past the press point
  std::vector<BindingData> Bindings;
  void Describe(Fields& f) {
    f("name", Name);
    f("kind", Kind);
    f("onPress", OnPress);
    f("bindings", Bindings);
  }
};

struct ActionMapData {
  std::string Name;
  std::vector<ActionData> Actions;
  void Describe(Fields& f) {
    f("name", Name);
    f("actions", Actions);
  }
};

struct ControlScheme {  // devices that are used together
  std::string Name, Group;
  std::vector<std::string> Devices;  // "<Gamepad>"
  void Describe(Fields& f) {
    f("name", Name);
    f("group", Group);
    f("devices", Devices);
  }
};

struct ActionSetData {
  std::string Name;
  std::vector<ControlScheme> Schemes;
  std::vector<ActionMapData> Maps;
  void Describe(Fields& f) {
    f("name", Name);
    f("schemes", Schemes);
    f("maps", Maps);
  }
};
