#pragma once

namespace Lib::Engine
{

// An SVG file is a sprite; its width and height are units. Two attributes of its root element count:
//
//   data-slice="left top right bottom"     borders that keep their size while the middle stretches
//   data-bleed="12"                        a margin for shadow and glow, which is drawn outside the rectangle
//
// It stands alone and looks the same on every machine: it refers to no other file and holds no text.
void RegisterSvgImporter();

}
