// The layers of the game's objects by name. The first six are the engine's.
#include "engine/scene/layers.hpp"

static const bool areDefined = [] {
  int layer = 6;
  for (auto name : {"WaterExcluder",
                    "player",
                    "player-controller",
                    "player-weapon",
                    "player-weapon-ghost",
                    "invulnerable-player",
                    "enemy",
                    "enemy-controller",
                    "enemy-controller-ghost",
                    "enemy-weapon",
                    "enemy-weapon-ghost",
                    "ragdoll",
                    "destructible",
                    "interactable",
                    "interactable-non-collide",
                    "draggable",
                    "skip-navmesh",
                    "DungeonBlockCollider",
                    "DungeonOverlay",
                    "blob-shadow",
                    "blob-shadow-mask",
                    "gameplay-ui",
                    "loading-screen",
                    "walkway",
                    "PackPreview"})
    Layers::Define(layer++, name);
  return true;
}();
