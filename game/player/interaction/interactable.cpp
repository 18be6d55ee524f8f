#include "game/player/interaction/interactable.hpp"

#include "engine/assets/asset_ref.hpp"
#include "engine/render/sprite.hpp"

REGISTER_TYPE(IInteractable);
REGISTER_TYPE(IInteractableDisabler);

LocString IInteraction::Name() const { return LocString("Master", "Interact"); }

Task<Ptr<Sprite>> IInteraction::IconProvider() { return AssetRef<Sprite>("function_icon_gesture_tap").LoadSafe(); }

Transform& IInteractable::transform() const { return dynamic_cast<const Component&>(*this).Tf(); }
