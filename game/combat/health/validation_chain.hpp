// Handlers that run in the order of their places, whenever they came.
#pragma once
#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/enum_names.hpp"
#include "engine/core/event.hpp"

// `pool.DamageValidation.Add(DamageValidationId::Blocking, this, &Blocker::OnHit)`. A handler is given like a Callback
// and leaves its place with its owner.
template <class Id, class Args> class ValidationChain {
 public:
  using Handler = Callback<void(Args&)>;

  template <class... H> void Add(Id id, H&&... handler) {  // throws if the place is taken
    if (Has(id)) throw std::invalid_argument("there is a handler for " + std::string(EnumName(id)) + " already");
    Set(id, std::forward<H>(handler)...);
  }
  template <class... H> void Set(Id id, H&&... handler) {  // in the place of whoever is there
    Remove(id);
    auto& steps = Change();
    steps.insert(std::ranges::lower_bound(steps, id, {}, &Step::Place), {id, Handler(std::forward<H>(handler)...)});
  }
  bool Remove(Id id) {
    return _list && std::erase_if(Change(), [id](const Step& step) { return step.Place == id; }) > 0;
  }
  bool Has(Id id) const {
    return _list && std::ranges::any_of(_list->Steps, [id](const Step& step) { return step.Place == id && step.Run; });
  }

  // All that are there now; what one throws is logged and the next one runs.
  void Run(Args& args) const {
    if (const Rc<List> now = _list)
      for (const Step& step : now->Steps) Guarded(step.Run.Owner(), [&] { step.Run(args); });
  }

 private:
  struct Step {
    Id Place;
    Handler Run;
  };
  struct List : Counted {
    std::vector<Step> Steps;
  };
  std::vector<Step>& Change() {  // a hit that is on its way keeps the old list
    if (!_list || _list->Holders > 1) _list = new List{{}, _list ? _list->Steps : std::vector<Step>()};
    return _list->Steps;
  }
  Rc<List> _list;
};
