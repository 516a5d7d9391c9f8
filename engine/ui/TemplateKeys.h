#pragma once
#include <string_view>

#include <nlohmann/json_fwd.hpp>

#include "engine/scene/SceneObject.h"

// clang-format off
// Panels are templates (see engine/scene/Template.h) with these keys for flat things. All measures are canvas units: the
// canvas is 720 wide and 1280 or more high. `./play --panel NAME --shot FILE.png` shows one as it stands in its file.
//
// Where it is
//   "size": [w, h]           one number makes a square
//   "at": [x, y]             from its anchor to its pivot; y points up
//   "anchor": "top right"    the point of the parent that it keeps its distance from. Not given: the middle
//   "pivot": "top"           the point of its own that "at", "turn" and "scale" mean. Not given: the middle
//   "box": [x, y, w, h]      instead of "at" and "size": how far inwards from the anchor's edges. Without an anchor it is
//                            the upper left corner, so a rectangle from a drawing can be taken over as it is
//   "stretch": true          as large as the parent; or with margins [left, top, right, bottom]. An edge that is null is
//                            free: there "size" holds. Say both again to change one
//   "turn": 45, "scale": 0.5
// What it shows
//   "image": "ui_btn"        a sprite; "" is a plain rectangle
//   "tint": "go"             a colour of pictures/sprites.json or "#62D352", also "ink 78%"
//   "share": 0.6             only so much of the picture, from the left, as in bars
//   "text": "Free"           "(coin) 5", "<color=good>+5</color>", <b>, <i>, <size=40>. On a used template with a "label"
//                            this and the next six mean the label
//   "textSize": 30, "textColor": "white", "textFont": "plain", "wrap": true
//   "textEdge": true         outlined in a dark shade of the picture below; or in a colour
//   "textSmallest": 20       shrinks down to this size to fit
//   "toward": "left"         where the text stands; in a row, column or grid where the children stand
//   "icon": "Icon_Coin"      the picture of a used template's "icon"
//   "opacity": 0.5           of all below it, too
//   "material": "Grey"       see Materials.h
// How its children stand
//   "row": 8                 side by side with this gap; "column": 12 below one another; "grid": [10, 10]
//   "padding": 14            or [left, top, right, bottom]
//   "fills": true            children are as high as the row, or as wide as the column
//   "fit": true              it grows with its text or children beyond its own size; also "width" or "height"
//   "grow": 1                of a child: its part of the space that is left over
//   "loose": true            of a child: it stands where it says instead
// How it behaves
//   "button": true
//   "touch": false           taps go through its picture or text
//   "mask": true             hides what reaches beyond it
//   "canvas": 10             a canvas of its own at this order, which takes touches
//   "sample": true           off until the game switches it on; only previews show it from the beginning
// clang-format on
namespace engine {
bool ReadFlatKey(SceneObject& node, std::string_view key, const nlohmann::json& value);
} // namespace engine
