#include "game/services/services.hpp"

Services::~Services() {
  while (!_owned.empty()) _owned.pop_back();
}
