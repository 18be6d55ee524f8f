// Prevents the loading of scenes whose pack isn't on the device, and starts it once the pack is there.
#pragma once
#include <string>

#include "engine/core/event.hpp"
#include "engine/core/table.hpp"

class IContentPacks;
struct ContentPackStatus;

class ContentPackStreamingGate : public Entity {
 public:
  explicit ContentPackStreamingGate(Ref<IContentPacks> packs);
  static ContentPackStreamingGate& World();  // the one that uses `Facade::ContentPacks`

  // Returns whether the scene can be loaded now. If not, `reacquire` is called once its pack is on the device. It
  // replaces an earlier callback for the same scene.
  bool Allows(const std::string& sceneKey, Callback<void()> reacquire);

 private:
  void OnStatusChanged(const ContentPackStatus& status);
  Ref<IContentPacks> _packs;
  Table<std::string, Callback<void()>> _waiting;
};
