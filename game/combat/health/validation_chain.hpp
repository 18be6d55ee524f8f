// A chain of handlers that run in the order of their ids, not in the order in which they were added.
#pragma once
#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/enum_names.hpp"
#include "engine/core/event.hpp"

// `pool.DamageValidation.Add(DamageValidationId::Blocking, this, &Blocker::OnHit)`. The arguments after the id are
// those of a Callback. When the handler's owner is destroyed, the id is free again.
template <class Id, class Args> class ValidationChain {
 public:
  using Handler = Callback<void(Args&)>;

  template <class... H> void Add(Id id, H&&... handler) {  // throws if the id has a handler
    if (Has(id)) throw std::invalid_argument("there is a handler for " + std::string(EnumName(id)) + " already");
    Set(id, std::forward<H>(handler)...);
  }
  template <class... H> void Set(Id id, H&&... handler) {  // replaces an existing handler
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

  // Runs all handlers that are there now. An exception is logged, and the next handler runs.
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
  std::vector<Step>& Change() {  // a run in progress keeps the old list
    if (!_list || _list->Holders > 1) _list = new List{{}, _list ? _list->Steps : std::vector<Step>()};
    return _list->Steps;
  }
  Rc<List> _list;
};
