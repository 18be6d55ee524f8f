// Spawns the hero in a mode of the game: the story's world, or a dungeon.
#pragma once
#include "game/app/streaming/world_streamer.hpp"

class IGameModeLauncher : public Entity {
 public:
  virtual bool SpawnedAtFountain() const = 0;  // false if the hero last appeared in a dungeon, or came back from one

  // Loads the scenes around the place where the hero appears, and spawns him there. Returns a handle that keeps those
  // scenes loaded: the caller releases it. It is null if there are none, and if the token was cancelled, which doesn't
  // throw.
  virtual Task<Ptr<WorldStreamer::SceneHandler>> SpawnPlayer(AssetRef<Template> player, CancelToken token) = 0;
};
