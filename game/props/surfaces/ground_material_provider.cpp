/*
 * Takes the material's name from the sound asset, or from the written name if no sound is set.
 */
#include "game/props/surfaces/ground_material_provider.hpp"

#include "game/audio/audio_effect.hpp"

REGISTER_TYPE(GroundMaterialProvider);

const std::string& GroundMaterialProvider::MaterialName() const { return _sfx ? _sfx->AssetName() : _materialName; }
