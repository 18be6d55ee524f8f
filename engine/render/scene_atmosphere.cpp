/*
 * Each enabled component is appended to a shared list, whose last entry supplies
 * Atmosphere::Current().
 */
#include "engine/render/scene_atmosphere.hpp"

#include <algorithm>
#include <vector>

#include "engine/data/types.hpp"

REGISTER_TYPE(SceneAtmosphere);

static std::vector<SceneAtmosphere*>& Enabled() {
  static auto& all = *new std::vector<SceneAtmosphere*>;
  return all;
}

void SceneAtmosphere::OnEnabled() {
  ::Enabled().push_back(this);
  Atmosphere::Current() = Air;
}
void SceneAtmosphere::OnDisabled() {
  // Tested before the erase: when an earlier entry leaves the list, the current air stays.
  const bool holds = ::Enabled().back() == this;
  std::erase(::Enabled(), this);
  if (holds) Atmosphere::Current() = ::Enabled().empty() ? Atmosphere() : ::Enabled().back()->Air;
}
void SceneAtmosphere::Describe(Fields& f) { f("air", Air); }
