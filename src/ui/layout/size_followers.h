#pragma once

#include "core/struct/ranges.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/ui/layout/layout.h"

// Small components that derive one measure from another.

namespace Lib::Engine::UI
{

// Places and sizes its rectangle in parts of the parent's size. For the size its anchors must span the parent.
class RelativeSizeAndPosition final : public SceneBehaviour, public IRectListener
{
public:
    enum class ModeEnum
    {
        None = 0,
        Position = 2,
        Size = 4,
        PositionAndSize = 6
    };

    ModeEnum Mode() const { return _mode; }
    const Vector2& RelativePosition() const { return _relativePosition; }
    const Vector2& RelativeSize() const { return _relativeSize; }

    void SetMode(ModeEnum mode);
    void SetRelativePosition(const Vector2& position);
    void SetRelativeSize(const Vector2& size);

    // Computes it anew, while it is on.
    void SetDirty();

    static void Describe(TypeBuilder<RelativeSizeAndPosition>& type);

private:
    void OnEnabled() override { SetDirty(); }
    void OnResized(RectAxes) override { SetDirty(); }

    ModeEnum _mode = ModeEnum::Position;
    Vector2 _relativePosition{0, 0};
    Vector2 _relativeSize{1, 1};
};

void Describe(EnumBuilder<RelativeSizeAndPosition::ModeEnum>& values);

// Beside a row or column: stretches its children and their spacing, each within its range, so that they fill it.
class FlexibleLayoutGroup final : public SceneBehaviour, public IRectListener
{
public:
    static void Describe(TypeBuilder<FlexibleLayoutGroup>& type);

private:
    void OnEnabled() override { UpdateRect(); }
    void OnResized(RectAxes) override { UpdateRect(); }
    void OnUpdate() override;
    void UpdateRect();

    Struct::FloatRange _sizeRange{50, 100};
    Struct::FloatRange _spacingRange{5, 10};
    int _lastChildCount = 0;
};

// Tells a layout group the size that the node's aspect ratio fitter will give it.
class AspectRatioToLayoutElement final : public SceneBehaviour, public ILayoutElement, public IRectListener
{
public:
    LayoutSizes Measure(RectAxis axis) override;
    int LayoutPriority() const override { return _layoutPriority; }

    static void Describe(TypeBuilder<AspectRatioToLayoutElement>& type);

private:
    void OnEnabled() override { Layout::Mark(*this); }
    void OnDisabled() override { Layout::Mark(*this); }
    void OnResized(RectAxes axes) override;

    int _layoutPriority = 1;
    Vector2 _preferredSizeMult{1, 1};
};

// The font size of the node's label follows a side of its rectangle.
class GlyphweaveFontAutoSize final : public SceneBehaviour, public IRectListener
{
public:
    enum class Dimension
    {
        Width,
        Height
    };

    static void Describe(TypeBuilder<GlyphweaveFontAutoSize>& type);

private:
    void OnEnabled() override { Apply(); }
    void OnResized(RectAxes) override { Apply(); }
    void Apply();

    Dimension _dimension = Dimension::Width;
    float _sizeMult = 0.5f;
    Struct::FloatRange _fontSizeRange{18, 50};
};

void Describe(EnumBuilder<GlyphweaveFontAutoSize::Dimension>& values);

}
