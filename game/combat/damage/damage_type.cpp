#include "game/combat/damage/damage_type.hpp"

#include <array>

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

namespace {
enum class Lasting { No, Status, Ticks };  // damage in ticks counts as a status, too

struct Kind {
  DamageType Type;
  std::string_view Guid;
  DamageType Parent;  // a root is its own parent
  Lasting Lasts = Lasting::No;
};

using T = DamageType;
constexpr Kind Kinds[] = {
    {T::Any, "Any", T::Any},
    {T::None, "None", T::None},
    {T::Physical, "Physical", T::Any},
    {T::Elemental, "Elemental", T::Any},
    {T::Magical, "Magical", T::Any},
    {T::Slash, "Slash", T::Physical},
    {T::Pierce, "Pierce", T::Physical},
    {T::Strike, "Strike", T::Physical},
    {T::Cleave, "Cleave", T::Physical},
    {T::Fire, "Fire", T::Elemental},
    {T::Burn, "Burn", T::Fire, Lasting::Ticks},
    {T::Cold, "Cold", T::Elemental},
    {T::Freeze, "Freeze", T::Cold, Lasting::Status},
    {T::Water, "Water", T::Elemental},
    {T::Wet, "Wet", T::Water, Lasting::Status},
    {T::Electro, "Electro", T::Elemental},
    {T::Shock, "Shock", T::Electro, Lasting::Status},
    {T::Air, "Air", T::Elemental},
    {T::Weathered, "Weathered", T::Air, Lasting::Status},
    {T::Earth, "Earth", T::Elemental},
    {T::Rooting, "Rooting", T::Earth, Lasting::Status},
    {T::Poison, "Poison", T::Elemental, Lasting::Ticks},
    {T::Stun, "Stun", T::Elemental, Lasting::Status},
    {T::Fatigue, "Fatigue", T::Elemental, Lasting::Status},
    {T::Mana, "Mana", T::Magical},
    {T::Light, "Light", T::Magical},
    {T::Dark, "Dark", T::Magical},
    {T::LifeSteel, "LifeSteel", T::Magical},
    {T::Petrification, "Petrification", T::Magical, Lasting::Status},
};
constexpr size_t Count = std::size(Kinds);
static_assert(std::ranges::all_of(Kinds, [](const Kind& kind) { return kind.Type.Index() == &kind - Kinds; }));

// For each kind, one bit for itself and one for each of its ancestors.
constexpr auto Ancestry = [] {
  std::array<uint32_t, Count> bits{};
  for (size_t i = 0; i < Count; ++i) bits[i] = 1u << i | bits[size_t(Kinds[i].Parent.Index())];
  return bits;
}();
constexpr auto All = [] {
  std::array<DamageType, Count> all;
  std::ranges::transform(Kinds, all.begin(), &Kind::Type);
  return all;
}();
}  // namespace

DamageType DamageType::FromGuid(std::string_view guid) {
  auto found = std::ranges::find(Kinds, guid, &Kind::Guid);
  return found == std::end(Kinds) ? None : found->Type;
}
std::span<const DamageType> DamageType::AllTypes() { return All; }

std::string_view DamageType::Guid() const { return Kinds[_index].Guid; }
bool DamageType::Is(DamageType kind) const { return Ancestry[_index] >> kind._index & 1; }
bool DamageType::IsDamageOverTime() const { return Kinds[_index].Lasts == Lasting::Ticks; }
bool DamageType::IsStatusEffectOverTime() const { return Kinds[_index].Lasts != Lasting::No; }

void ReadValue(DamageType& to, const JsonNode& from, DataReader& reader) {
  const std::string_view guid = from.Text().value_or("");
  to = DamageType::FromGuid(guid);
  if (to.Guid() != guid) reader.Expected("a kind of damage, such as \"Slash\"");
}
void WriteValue(const DamageType& from, DataWriter& writer) { writer.Json.Value(from.Guid()); }
