#include "game/economy/merchants/merchant_data_sell.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(MerchantDataSell);
