#pragma once

#include "engine/scene/component.h"

namespace Lib::Engine
{

// The free space between the edges of a rectangle and what lies in it, in pixels.
struct LayoutPadding
{
    int Left = 0;
    int Right = 0;
    int Top = 0;
    int Bottom = 0;

    static void Describe(TypeBuilder<LayoutPadding>& type);
};

// Puts the node's children side by side.
class HorizontalLayoutGroup : public Component
{
public:
    const LayoutPadding& Padding() const { return _padding; }
    void SetPadding(const LayoutPadding& padding) { _padding = padding; }

    // between neighbours
    float Spacing() const { return _spacing; }
    void SetSpacing(float spacing) { _spacing = spacing; }

    static void Describe(TypeBuilder<HorizontalLayoutGroup>& type);

private:
    LayoutPadding _padding;
    float _spacing = 0;
};

}
