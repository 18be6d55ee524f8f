// Precompiled for the game and its tests: what nearly every file needs of the engine and the save, and seldom changes.
#pragma once
#include "engine/core/standard.hpp"

#include "engine/assets/asset_ref.hpp"
#include "engine/assets/assets.hpp"
#include "engine/assets/template.hpp"
#include "engine/core/core.hpp"
#include "engine/core/log.hpp"
#include "engine/core/random.hpp"
#include "engine/data/checker.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/physics/physics.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/tween/tweens.hpp"
#include "game/save/schema/storage.hpp"
