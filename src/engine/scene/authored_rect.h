#pragma once

#include "engine/assets/content_fault.h"
#include "engine/assets/json.h"
#include "engine/scene/rect_axes.h"

#include <optional>
#include <string>
#include <string_view>

namespace Lib::Engine
{

class RectTransform;
class SceneNode;

// The member "rect" of a node: for each axis, distances inward from the parent's edges.
//
//   nothing                  fills the parent
//   left or right, and w     hangs on that edge; the pivot lies on it
//   left and right           stretches
//   w, maybe x               centred, moved by x
//
// top, bottom, h and y (upward) do the same. "inset" is all four edges, "w": "fit" takes the preferred size, "grow" is
// a share of a group's spare room, and "pivot" moves the pivot, not the rectangle.
class AuthoredRect
{
public:
    using Reporter = std::function<void(const FilePlace& place, std::string expected, std::string found)>;

    // Lays the members over those read before, which are a template's. Both edges, or null, drop its size. What cannot
    // be read, and an axis that then says too much or too little, is reported and changes nothing.
    void Read(const JsonValue& json, const FilePlace& place, const Reporter& report);

    void ApplyTo(RectTransform& rect) const;

    // "fit" and "grow" are work for layouts, which come with a later layer. It is called when the whole tree is made.
    using LayoutWriter = void (*)(SceneNode& node, RectAxes fitted, std::optional<float> grow);
    static void SetLayoutWriter(LayoutWriter writer);
    void ApplyLayoutTo(SceneNode& node) const;

private:
    // Low is left or bottom.
    struct Span
    {
        std::optional<float> Low, High, Size, Offset;
        bool Fits = false;
    };

    void ReadSpan(RectAxis axis, const JsonValue& json, const FilePlace& place, const Reporter& report);
    RectAxes AxesWhere(bool (*holds)(const Span&)) const;

    Span _spans[2];
    std::optional<float> _grow;
    std::optional<Vector2> _pivot;
};

}
