#include "game/props/water.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/props/water_object.hpp"

REGISTER_TYPE(Water);
REGISTER_TYPE(WaterExcluder);

void Water::Roll(Vec3 position) const { Splash(position, "AudioEffect-character-roll-in-water"); }
void Water::Land(Vec3 position) const { Splash(position, "AudioEffect-character-fall-or-land-into-water"); }

void Water::Splash(Vec3 position, std::string sound) const {
  Assets::Spawn("WaterSplash", Place::At({position.X, Tf().Position().Y, position.Z})).Detach();
  SoundManager::PlaySfx(std::move(sound), position).Detach();
}

void Water::OnTriggerEnter(Collider& other) {
  for (auto wader : other.FindAll<IWaterObject>()) AddUnique(wader->CurrentWater, Ref<Water>(this));
}
void Water::OnTriggerExit(Collider& other) {
  for (auto wader : other.FindAll<IWaterObject>()) std::erase(wader->CurrentWater, Ref<Water>(this));
}

void WaterExcluder::OnTriggerEnter(Collider& other) {
  for (auto wader : other.FindAll<IWaterExcludeObject>()) AddUnique(wader->CurrentExcluders, Ref<WaterExcluder>(this));
}
void WaterExcluder::OnTriggerExit(Collider& other) {
  for (auto wader : other.FindAll<IWaterExcludeObject>()) std::erase(wader->CurrentExcluders, Ref<WaterExcluder>(this));
}
