#include "game/world/views/replace_materials.hpp"

#include "game/combat/character/character_base.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/world/triggers/arena_character_trigger.hpp"

REGISTER_TYPE(ReplaceMaterials);

void ReplaceMaterials::OnCreated() {
  if (_renderer) _defaultMaterialsMap.emplace_back(_renderer, _renderer->Materials());
  for (auto renderer : _renderers)
    if (renderer) _defaultMaterialsMap.emplace_back(renderer, renderer->Materials());
  auto update = [this](bool) { UpdateState(); };
  for (auto trigger : _playerTriggers)
    if (trigger) trigger->Activator.StateChanged.Add(this, update);
  for (auto trigger : _characterTriggers) {
    if (!trigger) continue;
    trigger->Activator.StateChanged.Add(this, update);
    trigger->Changed.Add(this, &ReplaceMaterials::UpdateState);
  }
}

bool ReplaceMaterials::IsAnybodyInside() const {
  auto counts = [](Ref<CharacterBase> character) { return character && !character->Find<ITooSmallToUncover>(); };
  auto holdsHero = [](Ref<GenericPlayerTrigger> trigger) { return trigger && trigger->Activator.IsActive(); };
  auto holdsAnybody = [&](Ref<ArenaCharacterTrigger> trigger) {
    return trigger && trigger->Activator.IsActive() && std::ranges::any_of(trigger->Characters(), counts);
  };
  return std::ranges::any_of(_playerTriggers, holdsHero) || std::ranges::any_of(_characterTriggers, holdsAnybody);
}

void ReplaceMaterials::UpdateState() {
  _isTransparent = IsAnybodyInside();
  for (auto& [renderer, own] : _defaultMaterialsMap)
    if (renderer) renderer->SetMaterials(_isTransparent ? _replaced : own);
}

void ReplaceMaterials::Describe(Fields& f) {
  f("playerTriggers", _playerTriggers);
  f("characterTriggers", _characterTriggers);
  f("renderer", _renderer);
  f("renderers", _renderers);
  f("replaced", _replaced);
}
