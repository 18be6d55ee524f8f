/*
 * Dyes the tunic by storing the bottle's own guid with the current character, so the save refers
 * to this definition and not to a material.
 */
#include "game/items/usable/dye_bottle.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DyeBottle);

// The count can be ignored, because one bottle sets the whole colour.
void DyeBottle::ConsumeInternal(int) {
  Facade::Storage->CurrentCharacterStorage().Inventory.TunicColor = Guid();
  SoundManager::PlaySfx2D("AudioEffect-dye-bottle-consume").Detach();
}

StatLines DyeBottle::GetLocalizedStats(IInventoryItem& item) const {
  return CountAnd(item, {MasterText("DyeBottle purpose")});
}

StatLines DyeBottle::GetSources() const {
  return {MasterText("Chests"), MasterText("Merchants"), MasterText("Mystery Shop")};
}

void DyeBottle::Describe(Fields& f) {
  ConsumableItem::Describe(f);
  f("tunicColorMaterial", _tunicColorMaterial);
}
