/*
 * Destroys the owned objects one by one, the last added first.
 */
#include "game/app/services.hpp"

Services::~Services() {
  while (!_owned.empty()) _owned.pop_back();
}
