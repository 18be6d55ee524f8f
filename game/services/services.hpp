// Owns the services of one run of the game. Other code finds them in `Facade`.
#pragma once
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/entity.hpp"

class Services {
 public:
  Services() = delete;

  // Creates an Entity that lives until the game ends. The services are destroyed in reverse order.
  template <class T, class... A> static T& Add(A&&... arguments) {
    auto* made = new T(std::forward<A>(arguments)...);
    _owned.emplace_back(made);
    return *made;
  }
  static void End();

 private:
  static inline std::vector<std::unique_ptr<Entity>> _owned;
};
