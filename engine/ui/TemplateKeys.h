#pragma once
#include <string_view>

#include <nlohmann/json_fwd.hpp>

#include "engine/scene/SceneObject.h"

// clang-format off
// Panels are templates (see engine/scene/Template.h) with these keys for flat objects. All lengths are in canvas units:
// the canvas is 720 wide and at least 1280 high. `./play --panel NAME --shot FILE.png` takes a picture of one.
//
// Position and size
//   "size": [w, h]           one number makes a square
//   "at": [x, y]             offset from its anchor to its pivot; y points up
//   "anchor": "top right"    the point of the parent from which its position is measured; default: the middle
//   "pivot": "top"           its own point to which "at", "turn" and "scale" refer; default: the middle
//   "box": [x, y, w, h]      instead of "at" and "size": x and y point inwards from the anchor's edges. The default
//                            anchor is then the upper left corner, so rectangles can be copied from a drawing
//   "stretch": true          as large as the parent; or with margins [left, top, right, bottom]. An edge that is null
//                            is free, and "size" applies there. To change one edge, repeat the opposite one
//   "turn": 45, "scale": 0.5
// Content
//   "image": "ui_btn"        a sprite; "" is a plain rectangle
//   "tint": "go"             a colour from pictures/sprites.json or "#62D352", also with opacity: "ink 78%"
//   "share": 0.6             shows only this part of the picture, from the left, as in progress bars
//   "text": "Free"           "(coin) 5", "<color=good>+5</color>", <b>, <i>, <size=40>. If the node uses a template
//                            with a "label", this and the next seven keys apply to the label
//   "textSize": 30, "textColor": "white", "textFont": "plain", "wrap": true
//   "textEdge": true         an outline in a dark shade of the picture below; or a colour
//   "textSmallest": 20       may shrink down to this size to fit
//   "toward": "left"         alignment of the text; in a row, column or grid, that of the children
//   "icon": "Icon_Coin"      the picture of the node "icon" in a template that the node uses
//   "opacity": 0.5           also applies to everything below it
//   "material": "Grey"       see Materials.h
// Layout of its children
//   "row": 8                 side by side with this gap; "column": 12 below one another; "grid": [10, 10]
//   "padding": 14            or [left, top, right, bottom]
//   "fills": true            children are as high as the row, or as wide as the column
//   "fit": true              grows beyond its own size to fit its text or children; also "width" or "height"
//   "grow": 1                for a child: its share of the free space
//   "loose": true            for a child: keeps its own position instead
// Behaviour
//   "button": true
//   "touch": false           its picture or text lets taps through
//   "mask": true             clips everything below it to its rectangle
//   "canvas": 10             a canvas of its own at this order, which takes touches
//   "sample": true           inactive until the game activates it; only previews show it from the start
// clang-format on
namespace engine {
bool ReadFlatKey(SceneObject& node, std::string_view key, const nlohmann::json& value);
} // namespace engine
