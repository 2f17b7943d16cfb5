#pragma once

#include "engine/base/rect.h"
#include "engine/base/vectors.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_behaviour.h"

namespace Lib::Engine::NotchSupport
{

// How far the device's notch reaches into the screen, the larger of both sides each, with a small margin: horizontally
// and vertically, in pixels. 0 without a notch.
Vector2 GetMaxOffsetsFromSides();

// The screen without these offsets on all sides.
Rect GetReliableSafeZone();

// Keeps an interface element clear of the notch.
class NotchSupport : public SceneBehaviour
{
public:
    enum class Mode
    {
        SetAnchors = 0,         // spans the safe width
        OffsetPosition = 10,    // is moved inside
        StretchToLeftSide = 20, // grows by the offset and begins at the screen's edge
        StretchToRightSide = 30
    };

    static void Describe(TypeBuilder<NotchSupport>& type);

private:
    void OnCreated() override;
    void OnStarted() override;
    void Stretch(float worldX);
    void LogWrongMode() const;

    Mode _mode = Mode::SetAnchors;
    Ref<RectTransform> _rectTransform; // none on a node that is no interface element
};

void Describe(EnumBuilder<NotchSupport::Mode>& values);

// Keeps what the node's layout group holds clear of the notch, by its padding.
class NotchSupportHorizontalLayoutGroup : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<NotchSupportHorizontalLayoutGroup>& type);

private:
    void OnCreated() override;
};

}
