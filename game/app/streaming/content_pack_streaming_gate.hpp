// Holds back scenes of the world whose pack isn't on the device, and asks for them again when it has come.
#pragma once
#include <string>

#include "engine/core/event.hpp"
#include "engine/core/table.hpp"

class IContentPacks;

class ContentPackStreamingGate : public Entity {
 public:
  explicit ContentPackStreamingGate(Ref<IContentPacks> packs);
  static ContentPackStreamingGate& World();  // over `Facade::ContentPacks`

  // If not, `reacquire` runs once it would; it takes the place of an earlier one for the scene.
  bool Allows(const std::string& sceneKey, Callback<void()> reacquire);

 private:
  void OnPackArrived();
  Ref<IContentPacks> _packs;
  Table<std::string, Callback<void()>> _waiting;
};
