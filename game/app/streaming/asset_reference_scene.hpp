// A field that names a scene.
#pragma once
#include "engine/assets/asset_ref.hpp"

// Two with the same address are the same scene.
using AssetReferenceScene = AssetRef<Scene>;
