#pragma once
#include <string_view>

#include <nlohmann/json_fwd.hpp>

#include "engine/scene/SceneObject.h"

// Panels are templates (see engine/scene/Template.h) with these keys for flat things. All measures are canvas units; the
// canvas is 720 wide and 1280 or more high.
//
// Where it is
//   "size": [w, h]           or one number for a square
//   "at": [x, y]             from its anchor to its pivot, which is its middle; y points up
//   "anchor": "top right"    a point of the parent that it keeps its distance from: "center" by itself; also [x, y] in shares
//   "box": [x, y, w, h]      instead of at and size: its distances from the anchor's edges, inwards. Without an anchor from
//                            the parent's upper left corner, so the rectangles of a drawing can be taken over as they are
//   "stretch": true          as large as the parent, or with margins: [left, top, right, bottom]; an edge that is null is
//                            free, and "size" holds
//   "pivot": "top"           the point that "at", turning and scaling mean
//   "turn": 45               degrees, and "scale": 0.5
// What it shows
//   "image": "ui_btn"        a sprite; "" is a plain rectangle
//   "tint": "go"             a colour's name or "#62D352", also "ink 78%"
//   "share": 0.6             of the picture from its left side, as in bars
//   "text": "Free"           on a used template that has a "label", the label's text
//   "icon": "Icon_Coin"      of a used template that has an "icon"
//   "textSize": 30, "textColor": "white", "textEdge": true (or a colour), "textFont": "plain", "textSmallest": 20
//   "wrap": true             into lines as wide as its size
//   "toward": "left"         where the text stands, or the children of a row, column or grid
//   "opacity": 0.5           of all below it, too
//   "material": "Grey"
// How children stand
//   "row": 8, "column": 12, "grid": [10, 10]     the gap between them
//   "padding": 14            or [left, top, right, bottom]
//   "fills": true            children are as high as the row, or as wide as the column
//   "fit": true              as large as its text or children need; also "width" or "height"
//   "grow": 1                a child's part of the space that is left over
//   "loose": true            a child that stands where it says instead
// How it behaves
//   "button": true           "touch": false lets taps through, "mask": true hides what goes beyond it
//   "canvas": 10             a canvas of its own at this order, which takes touches
namespace engine {
bool ReadFlatKey(SceneObject& node, std::string_view key, const nlohmann::json& value);
} // namespace engine
