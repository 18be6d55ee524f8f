/*
 * Checks the controls named in a bindings file with the same parser that InputAction uses, and
 * reports each unknown one with its map and action.
 */
#include "engine/input/action_bindings.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/input/control.hpp"

REGISTER_TYPE(ActionBindings);

void ActionBindings::Validate(Checker& check) const {
  for (auto& map : Data.Maps)
    for (auto& action : map.Actions)
      for (auto& binding : action.Bindings) {
        auto ask = [&](const std::string& path) {
          check.Expect(ControlId::Parse(path).has_value(),
                       fmt::format("binds {}/{} to \"{}\", which no device has", map.Name, action.Name, path));
        };
        // As in InputAction, a path wins over the directions; without it all four are needed.
        if (!binding.Path.empty()) {
          ask(binding.Path);
          continue;
        }
        for (auto* part : {&binding.Up, &binding.Down, &binding.Left, &binding.Right}) ask(*part);
      }
}
