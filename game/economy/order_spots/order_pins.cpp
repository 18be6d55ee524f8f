#include "engine/assets/assets.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/world/markers/generic_map_indicator_point.hpp"

// Belongs in the scene that has the map pins of all orders. The content check then reports pins that a board names but
// the scene lacks.
class OrderPins : public Component {
 public:
  void Validate(Checker& check) const override {
    for (auto& entry : Assets::All())
      if (const auto board = entry->Object.As<MerchantDataOrders>()) {
        Expect(board->MerchantLocationOnMap(), entry->Name, check);
        for (const std::string& place : board->OrderLocationsOnMap()) Expect(place, entry->Name, check);
      }
  }

 private:
  void Expect(const std::string& pin, const std::string& board, Checker& check) const {
    check.Expect(GenericMapIndicatorPoint::IsIn(*Object().InScene(), pin),
                 fmt::format("misses the pin \"{}\" of {}", pin, board));
  }
};
REGISTER_TYPE(OrderPins);
