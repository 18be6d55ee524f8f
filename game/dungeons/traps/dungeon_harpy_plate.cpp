#include "game/dungeons/traps/dungeon_harpy_plate.hpp"

#include <set>

#include "engine/render/renderer.hpp"
#include "engine/tween/tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"
#include "game/dungeons/traps/moving/dungeon_trap_spear_spikes_randomizer.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/quests/scripts/damage_trigger.hpp"

REGISTER_TYPE(DungeonHarpyPlate);

namespace {
PerRunStore<std::set<Guid>> firedPlates;
}

std::string DungeonHarpyPlate::RollKey() const { return (_spot ? _spot->RandomizerGuid() : _guid).ToString(); }

std::vector<DungeonElement> DungeonHarpyPlate::Elements() const {
  std::vector<DungeonElement> all;
  for (const Look& look : _looks) all.push_back(look.Element);
  return all;
}

void DungeonHarpyPlate::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  TrapMeta trap{.Guid = RollKey(),
                .Kind = TrapKind::HarpyPlate,
                .KeepChain = place.KeepChain,
                .Elements = Elements(),
                .HitsEnemies = true,
                .PlateCount = 1};
  if (_spot) _spot->AddRollsTo(trap);
  block.Traps.push_back(trap);
}

void DungeonHarpyPlate::Initialize(const PlacedDungeonBlock& block) {
  Show(DungeonRolls::HarpyElement(block.BlockGuid, RollKey(), Elements()));

  _stateGuid = BlockGuids::Scoped(block.BlockGuid, RollKey());
  _fired = firedPlates->contains(_stateGuid);
  if (_fired) DimSign(1);
  _trigger->Activator.Activated.Set(this, &DungeonHarpyPlate::Fire);
}

void DungeonHarpyPlate::Show(DungeonElement element) {
  _look = nullptr;
  for (const Look& look : _looks) {
    const bool isShown = look.Element == element;
    if (isShown) _look = &look;
    look.Area->CustomDamageData = Tags{DamageCause{&Object()}};
    look.Sign->Object().SetActive(isShown);
    look.Cast->SetActive(false);
    look.Area->Object().SetActive(false);
  }
}

void DungeonHarpyPlate::DimSign(float amount) const {
  constexpr float SpentBrightness = 0.4f;
  if (!_look) return;
  const Material& material = *_look->Sign->Materials().front();
  Color color = material.Get<Color>("_BaseColor");
  const float factor = Lerp(1.f, SpentBrightness, amount);
  color.R *= factor;
  color.G *= factor;
  color.B *= factor;
  PropertySet dimmed;
  dimmed.Set("_BaseColor", color);
  dimmed.Set("_EmissionColor", Lerp(material.Get<Color>("_EmissionColor"), Color::Black, amount));
  _look->Sign->Override(dimmed);
}

void DungeonHarpyPlate::Fire() {
  if (std::exchange(_fired, true)) return;
  firedPlates->insert(_stateGuid);
  CallDown().Detach();
}

Task<> DungeonHarpyPlate::CallDown() {
  constexpr float Sink = 0.04f;
  constexpr double DimSeconds = 0.5;
  _slab->SetLocalPosition(_slab->LocalPosition() - Vec3::Up * Sink);
  SoundManager::PlaySfx(Tf().Position(), _pressSfx);
  if (const auto marker = Find<DungeonTrapMarker>()) DungeonRunEvents::TrapTriggered(*marker, true);
  if (!_look) co_return;
  Tweens::Value(this, 0.f, 1.f, DimSeconds, [this](float amount) { DimSign(amount); });

  co_await Wait::Seconds(_delay, this);
  SoundManager::PlaySfx(Tf().Position(), _look->Sfx);
  _look->Cast->SetActive(true);
  _look->Area->Object().SetActive(true);
  co_await Wait::Seconds(_duration, this);
  _look->Area->Object().SetActive(false);
  _look->Cast->SetActive(false);
}

void DungeonHarpyPlate::Look::Describe(Fields& f) {
  f("element", Element);
  f("sign", Sign, Fill::Required);
  f("cast", Cast, Fill::Required);
  f("area", Area, Fill::Required);
  f("sfx", Sfx);
}

void DungeonHarpyPlate::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("spot", _spot);
  f("trigger", _trigger, Fill::Child);
  f("slab", _slab, Fill::Required);
  f("looks", _looks);
  f("pressSfx", _pressSfx);
  f("delay", _delay);
  f("duration", _duration);
}
