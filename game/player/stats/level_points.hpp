// The points that the hero gets with each new level.
#pragma once
#include <optional>

// Gives the hero the points of each level that he has reached. Returns his new level, or nullopt if it hasn't changed.
std::optional<int> GiveLevelPoints(int oldExperience, int newExperience);
