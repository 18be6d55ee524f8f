#include "game/ui/kit/overlays/dim_overlay.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/ui/kit/animation/fade_animation.hpp"

REGISTER_TYPE(DimOverlay);

void DimOverlay::Show(SourceKey owner) {
  if (!AddUnique(_owners, owner) || _owners.size() > 1) return;
  Object().SetActive(true);
  _fade->Enter().Detach();
}

void DimOverlay::Hide(SourceKey owner) {
  if (std::erase(_owners, owner) > 0 && _owners.empty()) FadeOut().Detach();
}

Task<> DimOverlay::FadeOut() {
  co_await _fade->Exit();
  if (Alive() && !Dying() && _owners.empty()) Object().SetActive(false);
}
