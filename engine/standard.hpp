// Precompiled header for the engine and everything built on it: headers that nearly every file needs and that seldom
// change.
#pragma once
#include "engine/core/standard.hpp"

#include "engine/assets/asset_ref.hpp"
#include "engine/assets/assets.hpp"
#include "engine/assets/template.hpp"
#include "engine/core/core.hpp"
#include "engine/core/log.hpp"
#include "engine/core/random.hpp"
#include "engine/core/start_up.hpp"
#include "engine/core/table.hpp"
#include "engine/core/task_groups.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"
#include "engine/data/members.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "engine/scene/scene_object.hpp"
