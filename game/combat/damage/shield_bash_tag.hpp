// Marks a hit as a blow with the shield.
#pragma once

struct ShieldBashTag {};
