/*
 * Answers a side's layer queries by choosing one of two sets of layer names and turning names from
 * it into an index or a mask. Own and Foes do the choosing, so the queries need no branches of
 * their own. Enemies goes through Allies, which rejects a value that is neither side.
 */
#include "game/enemies/framework/faction.hpp"

#include <stdexcept>

#include "engine/data/data_reader.hpp"
#include "engine/data/data_writer.hpp"

namespace {
struct LayerNames {
  std::string_view Body, Controller, Weapon;
};
constexpr LayerNames HumanLayers{"player", "player-controller", "player-weapon"};
constexpr LayerNames MonsterLayers{"enemy", "enemy-controller", "enemy-weapon"};

const LayerNames& Own(Faction side) { return side == Faction::Humans ? HumanLayers : MonsterLayers; }
const LayerNames& Foes(Faction side) { return side == Faction::Humans ? MonsterLayers : HumanLayers; }
}  // namespace

Faction Faction::Allies() const {
  // A number cast to the enum can be neither side, and Own and Foes would treat it as Monsters.
  if (*this != Monsters && *this != Humans) throw std::out_of_range("there is no such faction");
  return *this;
}
Faction Faction::Enemies() const { return Allies() == Humans ? Monsters : Humans; }

int Faction::AllyLayer() const { return Layers::Index(Own(*this).Body); }
int Faction::AllyWeaponLayer() const { return Layers::Index(Own(*this).Weapon); }
int Faction::AllyControllerLayer() const { return Layers::Index(Own(*this).Controller); }

LayerMask Faction::AllyLayersMask() const { return Layers::Mask({Own(*this).Body}); }
LayerMask Faction::AllyControllerLayersMask() const { return Layers::Mask({Own(*this).Controller}); }
LayerMask Faction::AllyCharacterLayersMask() const {
  const LayerNames& own = Own(*this);
  return Layers::Mask({own.Body, own.Controller, own.Weapon});
}

// Only the controller layer depends on the side: Monsters get "destructible", "player-controller"
// and "Default".
LayerMask Faction::AttackLayersMask() const {
  return Layers::Mask({"destructible", Foes(*this).Controller, "Default"});
}
LayerMask Faction::AttackLayersExplosionMask() const {
  return Layers::Mask({"destructible", Foes(*this).Controller, "interactable-non-collide", "ragdoll"});
}

void ReadValue(Faction& to, const JsonNode& from, DataReader& reader) {
  // FactionValue returns a copy, so what is read has to be wrapped in a new Faction.
  auto side = to.FactionValue();
  reader.Read(side, from);
  to = Faction(side);
}
void WriteValue(const Faction& from, DataWriter& writer) { writer.Write(from.FactionValue()); }
