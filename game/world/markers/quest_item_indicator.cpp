#include "game/world/markers/quest_item_indicator.hpp"

#include "engine/assets/assets.hpp"
#include "game/combat/health/health.hpp"

REGISTER_TYPE(QuestItemIndicator);

void QuestItemIndicator::Initialize(const SpawnOverrides& overrides) {
  if (!overrides.Has("quest")) return;
  if (_health) _health->Death.Add(this, [this](const DamageTakenEventArgs&) { Hide(); });
  Show().Detach();
}

Task<> QuestItemIndicator::Show() { _sign = co_await Assets::Spawn("vfx-quest-item", Place::Under(Tf())); }

void QuestItemIndicator::Hide() const {
  if (_sign) _sign->Destroy();
}

void QuestItemIndicator::Describe(Fields& f) { f("health", _health); }
