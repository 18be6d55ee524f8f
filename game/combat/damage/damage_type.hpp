// The kinds of damage, and their hierarchy.
#pragma once
#include <cstdint>
#include <functional>
#include <span>
#include <string_view>

class DataReader;
class DataWriter;
class JsonNode;

// `DamageType::Slash.Is(DamageType::Physical)`. A hit carries its kind as a tag; files name it by its guid, "Slash".
class DamageType {
 public:
  static const DamageType Any, None, Physical, Elemental, Magical, Slash, Pierce, Strike, Cleave, Fire, Burn, Cold,
      Freeze, Water, Wet, Electro, Shock, Air, Weathered, Earth, Rooting, Poison, Stun, Fatigue, Mana, Light, Dark,
      LifeSteel, Petrification;

  constexpr DamageType() = default;                   // None
  static DamageType FromGuid(std::string_view guid);  // None if no kind has this GUID
  static std::span<const DamageType> AllTypes();      // sorted by index

  std::string_view Guid() const;
  constexpr int Index() const { return _index; }

  bool Is(DamageType kind) const;  // true for `kind` itself and all kinds below it
  bool IsNot(DamageType kind) const { return !Is(kind); }
  bool IsDamageOverTime() const;        // dealt in ticks
  bool IsStatusEffectOverTime() const;  // a status that lasts

  friend constexpr bool operator==(DamageType, DamageType) = default;

 private:
  constexpr explicit DamageType(int index) : _index(uint8_t(index)) {}
  uint8_t _index = 1;
};

inline constexpr DamageType DamageType::Any{0}, DamageType::None{1}, DamageType::Physical{2}, DamageType::Elemental{3},
    DamageType::Magical{4}, DamageType::Slash{5}, DamageType::Pierce{6}, DamageType::Strike{7}, DamageType::Cleave{8},
    DamageType::Fire{9}, DamageType::Burn{10}, DamageType::Cold{11}, DamageType::Freeze{12}, DamageType::Water{13},
    DamageType::Wet{14}, DamageType::Electro{15}, DamageType::Shock{16}, DamageType::Air{17}, DamageType::Weathered{18},
    DamageType::Earth{19}, DamageType::Rooting{20}, DamageType::Poison{21}, DamageType::Stun{22},
    DamageType::Fatigue{23}, DamageType::Mana{24}, DamageType::Light{25}, DamageType::Dark{26},
    DamageType::LifeSteel{27}, DamageType::Petrification{28};

void ReadValue(DamageType& to, const JsonNode& from, DataReader& reader);
void WriteValue(const DamageType& from, DataWriter& writer);

template <> struct std::hash<DamageType> {
  size_t operator()(DamageType type) const noexcept { return size_t(type.Index()); }
};
