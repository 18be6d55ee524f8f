// A field that names a scene.
#pragma once
#include "engine/assets/asset_ref.hpp"

// References with the same address are equal.
using AssetReferenceScene = AssetRef<Scene>;
