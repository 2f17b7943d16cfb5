#pragma once

#include "engine/assets/ref.h"
#include "engine/base/rect.h"
#include "engine/base/vectors.h"

#include <vector>

// What the canvases hold at this moment, read from the nodes themselves: it needs no frame and no device.

namespace Lib::Engine
{

class Graphic;

// A graphic that is on, with what the nodes above it do to it.
struct PlacedGraphic
{
    Graphic* Shown = nullptr;
    float Alpha = 1;        // of its canvas groups
    Rect Clip;              // what screen and masks leave, in pixels; a Mask counts with its rectangle
    int MaskDepth = 0;      // how many Masks stand above it
    bool IsMask = false;    // it gives the shape of its node's Mask
    bool IsHidden = false;  // by that Mask
    bool TakesHits = false; // itself, its groups and its canvas all agree
    bool SnapsToPixels = true;

    // in pixels, with the padding and before the clip
    Rect HitArea() const;

    bool IsHitAt(const Vector2& pixel) const;

    // It is opaque and hides the whole screen.
    bool CoversScreen() const;
};

// Replaces the list's contents by all graphics, in the order of drawing. The pointers hold until nodes are changed.
void ListGraphics(std::vector<PlacedGraphic>& graphics);

// Replaces the list's contents by all graphics that take a hit at this pixel, the topmost first.
void FindHits(const Vector2& pixel, std::vector<Ref<Graphic>>& hits);
Ref<Graphic> TopmostHit(const Vector2& pixel);

}
