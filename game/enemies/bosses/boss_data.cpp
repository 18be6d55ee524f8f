#include "game/enemies/bosses/boss_data.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/bosses/boss_flags.hpp"
#include "game/world/saved_state.hpp"

REGISTER_TYPE(BossData);
REGISTER_TYPE(MinotaurBossData);
REGISTER_TYPE(BossesCollectionData);

ObservableProperty<bool>& BossData::IsKilled() const { return BossFlags(_guid).Killed(); }
ObservableProperty<bool>& MinotaurBossData::IsKilled() const { return SavedStateOf(Guid()).State; }

void BossData::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("sharesGuid", _sharesGuid);
}

void BossesCollectionData::Describe(Fields& f) {
  f("minotaur", Minotaur, Fill::Required);
  f("golem", Golem, Fill::Required);
  f("limos", Limos, Fill::Required);
  f("hydraBlack", HydraBlack, Fill::Required);
  f("hydraWhite", HydraWhite, Fill::Required);
  f("laurel", Laurel, Fill::Required);
  f("cyclops", Cyclops, Fill::Required);
  f("orniskra", Orniskra, Fill::Required);
}
