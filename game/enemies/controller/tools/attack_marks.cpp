/*
 * Places short-lived copies of effects and keeps one shared list of the warning markers among
 * them.
 */
#include "game/enemies/controller/tools/attack_marks.hpp"

#include "engine/scene/clone.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

static std::vector<Ref<SceneObject>> warnings;

Ref<SceneObject> AttackMarks::Show(const Ptr<Template>& effect, Vec3 position, double seconds) {
  if (!effect) return nullptr;
  SceneObject& copy = Clone(effect->Root(), Place::At(position));
  copy.Destroy(seconds);
  return &copy;
}

Ref<SceneObject> AttackMarks::Warn(Of whose, const Ptr<Template>& marker, Vec3 position, double seconds) {
  const auto& settings = Facade::Storage->SharedStorage->Settings;
  const bool isWanted = whose == Of::Mages ? settings.MagesAttackIndicators : settings.BossesAttackIndicators;
  if (!isWanted) return nullptr;
  // Destroyed markers are dropped only when the next warning comes, so the list stays short but
  // readers must expect nulls.
  std::erase_if(warnings, [](const auto& one) { return !one; });
  // A null marker adds a null entry, which the next warning removes.
  return warnings.emplace_back(Show(marker, position, seconds));
}

const std::vector<Ref<SceneObject>>& AttackMarks::Warnings() { return warnings; }
