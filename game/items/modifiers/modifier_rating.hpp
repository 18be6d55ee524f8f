// Whether a modifier is good for its item.
#pragma once

enum class ModifierRating { Positive, Negative, Neutral };
