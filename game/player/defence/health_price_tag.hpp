// Marks damage with which the hero pays for something. It never kills him, whatever increases the damage that he takes.
#pragma once

struct HealthPriceTag {};
