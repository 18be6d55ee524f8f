// A precompiled header for the fight and the features above it, in addition to game/standard.hpp.
#pragma once
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"
