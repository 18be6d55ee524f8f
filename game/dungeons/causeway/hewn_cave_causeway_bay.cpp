/*
 * Blocks paths through the bay or shows its floor, never both, since one flag drives them in
 * opposite ways.
 */
#include "game/dungeons/causeway/hewn_cave_causeway_bay.hpp"

#include "engine/navigation/nav_piece.hpp"

REGISTER_TYPE(HewnCaveCausewayBay);

void HewnCaveCausewayBay::Show(bool isFilled) {
  if (_gap) _gap->SetEnabled(!isFilled);
  if (_dry) _dry->SetActive(isFilled);
}

void HewnCaveCausewayBay::Describe(Fields& f) {
  f("seat", _seat, Fill::Required);
  f("gap", _gap);
  f("dry", _dry);
}
