// Expands the short form in which templates of the interface are written into the full form of asset files:
//
//   {"ui": "button", "name": "yes", "text": "Master/yes", "at": "bottom-right", "size": [300, 72],
//    "UiGroup": {"alpha": 0.5}}
//
// - "ui" names a preset of the theme or of a UiPresets. A preset has parameters, such as "text", and adds components
//   and children. If a child of the node has the name of one of the preset's children, it changes that one. All others
//   are added to the preset's "slot", or to the node itself if there is none.
// - "at" is a corner ("top-left"), an edge ("left") or "center"; "fill" stretches: "fill" along both axes, "fill-top"
//   along the upper edge. "inset" is the distance from the edges, one number or left, lower, right and upper; "offset"
//   moves the rectangle.
// - Members that begin with a capital letter are components with their fields.
// - "repeat": 7 writes the node seven times. "grow", "prefer" and "apart" set fields of a UiLayoutElement.
// - "@gap" and "@bronze/50" stand for measures and colours of the theme.
//
// Presets are written the same way. "takes" lists their parameters with default values; "$text" stands for the value of
// "text". A node or component with "if": "$icon" is left out if no icon is given. "slot": true marks the node that gets
// the added children.
#pragma once
#include <span>
#include <string>

#include "engine/data/data_reader.hpp"

namespace ShortForm {
// Returns `tree` in the full form, as JSON. `theme` is the JSON of the theme, `morePresets` that of all UiPresets.
// Problems are reported to the reader.
std::string Expand(const JsonNode& tree, const JsonNode& theme, DataReader& reader,
                   std::span<const JsonNode> morePresets = {});
}  // namespace ShortForm
