// On what the hero pays with his own health: it is never his last, whatever makes hits on him heavier.
#pragma once

struct HealthPriceTag {};
