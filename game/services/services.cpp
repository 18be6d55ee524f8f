/*
 * Destroys the newest service first, an order that clear() wouldn't guarantee.
 */
#include "game/services/services.hpp"

void Services::End() {
  while (!_owned.empty()) _owned.pop_back();
}
