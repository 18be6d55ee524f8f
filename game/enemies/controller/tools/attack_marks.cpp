#include "game/enemies/controller/tools/attack_marks.hpp"

#include "engine/scene/clone.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

Ref<SceneObject> AttackMarks::Show(const Ptr<Template>& effect, Vec3 position, double seconds) {
  if (!effect) return nullptr;
  SceneObject& copy = Clone(effect->Root(), Place::At(position));
  copy.Destroy(seconds);
  return &copy;
}

Ref<SceneObject> AttackMarks::Warn(Of whose, const Ptr<Template>& marker, Vec3 position, double seconds) {
  const auto& settings = Facade::Storage->SharedStorage->Settings;
  const bool isWanted = whose == Of::Mages ? settings.MagesAttackIndicators : settings.BossesAttackIndicators;
  return isWanted ? Show(marker, position, seconds) : nullptr;
}
