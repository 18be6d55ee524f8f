#include "game/enemies/framework/equipment/character_hairstyle.hpp"

#include "engine/data/types.hpp"
#include "game/core/random_picks.hpp"
#include "game/core/seeded_rng.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/player/player.hpp"
#include "game/props/track_transform.hpp"

REGISTER_TYPE(CharacterHairstyle);

void CharacterHairstyle::OnFirstFrame() {
  if (!FindAbove<AsyncObjectSpawner>()) Dress();
}

void CharacterHairstyle::Initialize(const SpawnOverrides& overrides) {
  if (const auto* guid = overrides.Find("guid")) _random.emplace(SeededRng::Fnv1a(0, "hairstyle", guid->String, 0));
  Dress();
}

void CharacterHairstyle::Dress() {
  if (std::exchange(_isDressed, true)) return;
  SpawnOneOf(_faceHairStylePrefabs);
  _equipment = Find<IEquipment>();
  if (_equipment) _equipment->Head().EquippedItemChanged.Add(this, [this](IEquipmentSlot&) { HeadArmourChanged(); });
  HeadArmourChanged();
}

void CharacterHairstyle::HeadArmourChanged() {
  if (_hairStyle) std::exchange(_hairStyle, nullptr)->Destroy();
  const auto helmet = _equipment ? _equipment->Head().Data().As<ArmourData>() : nullptr;
  if (helmet && !helmet->KeepHeadHair()) return;
  _hairStyle = SpawnOneOf(_hairStylePrefabs);
  if (_hairStyle && Find<Player>()) _hairStyle->SetLayer(Layers::Index("player"));
}

Ref<SceneObject> CharacterHairstyle::SpawnOneOf(const std::vector<Ptr<Template>>& styles) {
  const Ptr<Template> style = RandomOrDefault(styles, _random ? &*_random : nullptr);
  if (!style) return nullptr;
  SceneObject& hair = Clone(style->Root(), Place::Under(*_holder));
  hair.Add<TrackTransform>().Source = _holder;
  hair.Tf().SetParent(&Tf());
  return &hair;
}

void CharacterHairstyle::Describe(Fields& f) {
  f("holder", _holder, Fill::Required);
  f("hairStylePrefabs", _hairStylePrefabs);
  f("faceHairStylePrefabs", _faceHairStylePrefabs);
}
