// What runs a mode of the game: the story's world, or a dungeon.
#pragma once
#include "game/app/streaming/world_streamer.hpp"

class IGameModeLauncher : public Entity {
 public:
  virtual bool SpawnedAtFountain() const = 0;  // whether the last spawn was at one

  // Loads what lies around the hero and puts him there. Gives the scenes that it holds for that, if any: the caller
  // releases them. A cancelled spawn gives none and doesn't throw.
  virtual Task<Ptr<WorldStreamer::SceneHandler>> SpawnPlayer(AssetRef<Template> player, CancelToken token) = 0;
};
