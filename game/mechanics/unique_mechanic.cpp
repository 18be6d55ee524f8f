#include "game/mechanics/unique_mechanic.hpp"

REGISTER_TYPE(UniqueMechanic);

LocalizedStatEntry UniqueMechanic::Row(const LocString& text) { return LocString("Master", "color-unique-mod", text); }
