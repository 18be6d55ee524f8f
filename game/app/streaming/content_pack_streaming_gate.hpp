// Holds back scenes of the world whose pack isn't on the device, and asks for them again when it has come.
#pragma once
#include <string>

#include "engine/core/event.hpp"
#include "engine/core/table.hpp"

class IContentPacks;
struct ContentPackStatus;

class ContentPackStreamingGate : public Entity {
 public:
  explicit ContentPackStreamingGate(Ref<IContentPacks> packs);
  static ContentPackStreamingGate& World();  // over `Facade::ContentPacks`

  // If the scene can't be loaded yet, `reacquire` is called when its pack has come. It replaces an earlier callback for
  // that scene.
  bool Allows(const std::string& sceneKey, Callback<void()> reacquire);

 private:
  void OnStatusChanged(const ContentPackStatus& status);
  Ref<IContentPacks> _packs;
  Table<std::string, Callback<void()>> _waiting;
};
