#pragma once

#include "engine/scene/scene_behaviour.h"
#include "engine/ui/layout/layout.h"

namespace Lib::Engine
{

// Says what its node wants, over what the node's label, image or group says.
class LayoutElement final : public SceneBehaviour, public ILayoutElement
{
public:
    LayoutSizes Measure(RectAxis axis) override;
    int LayoutPriority() const override { return _priority; }

    // LayoutSizes::NotSet leaves the value to the others.
    void SetPreferred(RectAxis axis, float size) { Change(_preferred, axis, size); }
    void SetFlexible(RectAxis axis, float share) { Change(_flexible, axis, share); }

    static void Describe(TypeBuilder<LayoutElement>& type);

private:
    void OnEnabled() override { MarkLayout(); }
    void OnDisabled() override { MarkLayout(); }
    void MarkLayout() { Layout::Mark(*this); }
    void Change(Vector2& member, RectAxis axis, float value);

    Vector2 _min{LayoutSizes::NotSet};
    Vector2 _preferred{LayoutSizes::NotSet};
    Vector2 _flexible{LayoutSizes::NotSet};
    int _priority = 1;
};

}
