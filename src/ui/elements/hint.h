#pragma once

#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_behaviour.h"

#include <vector>

namespace Lib::Engine::UI::Elements
{

// The hints below its node stay inside its rectangle.
class HintBoundary final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<HintBoundary>& type);
};

// A bubble that takes the first of its places from which it can slide inside its boundary. Any touch hides it, also
// one that is still going on when it is shown.
class Hint final : public SceneBehaviour
{
public:
    enum class Direction
    {
        Vertical = 2,
        Horizontal = 4
    };

    std::vector<Ref<RectTransform>> PotentialPositions;
    Direction FreeAxis = Direction::Vertical; // along which it may slide; both can be joined

    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }

    static void Describe(TypeBuilder<Hint>& type);

private:
    void OnStarted() override;
    void OnUpdate() override;

    void SetShown(bool isShown);
    bool IsFree(Direction axis) const { return (std::to_underlying(FreeAxis) & std::to_underlying(axis)) != 0; }
    void Place();

    Ref<HintBoundary> _boundary;
    bool _shouldBeShown = false;
};

void Describe(EnumBuilder<Hint::Direction>& values);

}
