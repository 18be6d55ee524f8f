/*
 * Steps depth first through the elements below a section, and climbs back through the parents
 * instead of keeping a stack.
 */
#include "game/core/tree_walk.hpp"

#include "game/core/properties_container.hpp"

TreeElement* TreeCursor::Next() {
  // A section is entered one call after it was returned, and only if it still belongs to the
  // section being walked.
  if (auto* inner = _deep && _last && _last->Parent() == _in ? _last->AsContainer() : nullptr) {
    _in = inner;
    _place = 0;
  }
  for (;;) {
    while (_place < _in->Places())
      if (auto* child = _in->At(_place++)) return _last = child;
    if (_in == _root) return nullptr;
    auto* above = _in->Parent();
    if (!above) throw std::logic_error("the section that was being walked has left its tree");
    _place = above->PlaceOf(*_in) + 1;
    _in = above;
  }
}
