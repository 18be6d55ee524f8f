/*
 * Overrides colours on each material slot of a body's renderers and remembers those renderers, so
 * that Clear can take the overrides off again. Apply and Coat both clear first, or renderers of an
 * earlier body would keep their colour.
 */
#include "game/mechanics/statuses/enemy_tint.hpp"

#include "game/effects/figure_renderers.hpp"

namespace {
constexpr Name BaseColor = "_BaseColor";
}

Color EnemyTint::Tinted(const Material* material, Color tint) {
  // Without a base colour the tint stands alone, as if over white; a base of 0.5 under a tint of
  // 0.8 gives 0.4.
  return material && material->Has(BaseColor) ? material->Get<Color>(BaseColor) * tint : tint;
}

void EnemyTint::Apply(const SceneObject& root, Color tint) {
  Clear();
  CollectFigureRenderers(root, _tinted);
  PropertySet values;
  for (Ref<Renderer> part : _tinted)
    for (int slot = 0; slot < int(part->Materials().size()); ++slot) {
      values.Set(BaseColor, Tinted(part->Materials()[size_t(slot)].Get(), tint));
      part->Override(values, slot);
    }
}

void EnemyTint::Coat(const SceneObject& root, Color coat) {
  Clear();
  CollectFigureRenderers(root, _tinted);
  PropertySet values;
  values.Set("_Coat", coat);
  for (Ref<Renderer> part : _tinted)
    for (int slot = 0; slot < int(part->Materials().size()); ++slot) part->Override(values, slot);
}

void EnemyTint::Clear() {
  for (Ref<Renderer> part : std::exchange(_tinted, {}))
    for (int slot = 0; part && slot < int(part->Materials().size()); ++slot) part->ClearOverride(slot);
}
