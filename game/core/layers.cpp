// Names the game's layers until content/project.json is read, which replaces all names. The engine's own names come
// before layer 6.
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
