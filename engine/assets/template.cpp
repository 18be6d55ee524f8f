#include "engine/assets/template.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Template);

Template::~Template() { DestroyTree(); }

void Template::DestroyTree() {
  if (_root) _root->DestroyNow();
}
