#pragma once

#include "client/battle/hud/hud_names.h"
#include "engine/base/rect.h"

#include <vector>

namespace App::Client::Battle::Views
{

class TeammateStatusIcon;

// Points from the rim of a box around the screen's centre to something out of sight.
class OnScreenArrow : public SceneBehaviour
{
public:
    Ref<Views::RectTransform> ArrowRectTransform; // drawn pointing up
    Ref<TextLabel> Text;                          // the distance; may be none
    Ref<Views::CanvasGroup> CanvasGroup;

    // from the screen's edges to the box, in shares of its height and width
    float VerticalOffsetPercent = 0.28f;
    float HorizontalOffsetPercent = 0.4f;
    bool AboveUI = false;
    float BlinkInterval = 0.5f; // seconds

    // Also shows it.
    void UpdateArrow(Vector2 direction, const Lib::Engine::Rect& canvasRect, float distance, float alpha, bool blink);

    // After each update, if it can be seen: moves it along the box while it would cover one of these, and adds its own
    // place to them.
    void StandBeside(std::vector<Vector2>& others);

    static void Describe(TypeBuilder<OnScreenArrow>& type);

private:
    Vector2 _box{0, 0}; // from its middle to a corner
    bool _standsAside = false;
};

class OnScreenArrowTeammate final : public OnScreenArrow
{
public:
    void Initialize(Ref<Sprite> classIcon, const Color& color);
    TeammateStatusIcon& StatusIcon() const;

    static void Describe(TypeBuilder<OnScreenArrowTeammate>& type);

private:
    std::vector<Ref<Image>> _colorMarkers;
    Ref<Image> _classIcon;
    Ref<TeammateStatusIcon> _statusIcon;
};

}
