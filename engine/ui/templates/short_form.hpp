// The short way to write trees of the interface, and how it becomes the full one of the asset files:
//
//   {"ui": "button", "name": "yes", "text": "Master/yes", "at": "bottom-right", "size": [300, 72], "Blinker": {"every":
//   2}}
//
// - "ui" is a preset of the theme. It takes members of its own, such as "text", and brings components and children. A
//   child called like one of these changes it; the others go to the place that the preset keeps for them.
// - "at" is a corner ("top-left"), an edge ("left") or "center"; "fill" stretches: "fill" in both ways, "fill-top"
//   along the upper edge. "inset" is the distance from the edges, one number or left, lower, right and upper; "offset"
//   moves it.
// - Members with a capital letter are components with their fields.
// - "repeat": 7 writes the node seven times. "grow", "prefer" and "apart" are for layout groups: UiLayoutElement.
// - "@gap" and "@bronze/50" stand for measures and colours of the theme.
//
// Presets are written alike. "takes" lists their members with default values, which "$text" stands for; a node or
// component with "if": "$icon" is left out without one; "slot": true marks the place for children.
#pragma once
#include <span>
#include <string>

#include "engine/data/data_reader.hpp"

namespace ShortForm {
// `theme` is the theme's record, `morePresets` are those of the UiPresets. What is wrong is told to the reader.
std::string Expand(const JsonNode& tree, const JsonNode& theme, DataReader& reader,
                   std::span<const JsonNode> morePresets = {});
}  // namespace ShortForm
