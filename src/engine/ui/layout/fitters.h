#pragma once

#include "engine/scene/scene_behaviour.h"
#include "engine/ui/layout/layout.h"

namespace Lib::Engine
{

// Gives its node the preferred size. In a layout group the group does that, as far as there is room.
class ContentSizeFitter final : public SceneBehaviour, public ILayoutController, public IRectListener
{
public:
    void SetAxes(RectAxes axes);

    // Never smaller than the parent, so that few things can stand in its middle. To hear of the parent's new size it
    // hangs on both of its edges.
    bool FillsParent = false;

    // an enabled one stands on the rectangle's node, for this axis
    static bool Fits(const RectTransform& rect, RectAxis axis);

    void Arrange(RectAxis axis) override;
    bool ArrangesItself() const override { return true; }

    static void Describe(TypeBuilder<ContentSizeFitter>& type);

private:
    void OnEnabled() override { MarkLayout(); }
    void OnDisabled() override { MarkLayout(); }
    void OnResized(RectAxes axes) override { Layout::MarkInside(*this, axes & _axes); }
    void MarkLayout() { Layout::Mark(*this); }

    RectAxes _axes = RectAxes::None;
};

enum class AspectMode
{
    None,
    HeightFromWidth,
    WidthFromHeight,
    FitInParent,
    CoverParent
};

void Describe(EnumBuilder<AspectMode>& values);

// Keeps the proportions of its node.
class AspectRatioFitter final : public SceneBehaviour, public ILayoutController, public IRectListener
{
public:
    AspectMode Mode() const { return _mode; }
    void SetMode(AspectMode mode);

    // width / height; with 0 or less it does nothing
    float AspectRatio() const { return _aspectRatio; }
    void SetAspectRatio(float ratio);

    void Arrange(RectAxis axis) override;
    bool ArrangesItself() const override { return true; }

    static void Describe(TypeBuilder<AspectRatioFitter>& type);

private:
    void OnEnabled() override { MarkLayout(); }
    void OnResized(RectAxes axes) override;
    void MarkLayout();
    void ArrangeInParent();

    AspectMode _mode = AspectMode::None;
    float _aspectRatio = 1;
    bool _isArranging = false;
};

}
