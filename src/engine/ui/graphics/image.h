#pragma once

#include "engine/render/sprite.h"
#include "engine/ui/canvas/graphic.h"
#include "engine/ui/layout/layout.h"

namespace Lib::Engine
{

enum class FillMethod
{
    None,
    Horizontal,
    Vertical,
    Radial
};

// Where a fill begins. A horizontal one begins left unless it is Right, a vertical one at the bottom unless it is Top.
enum class FillOrigin
{
    Bottom,
    Right,
    Top,
    Left
};

void Describe(EnumBuilder<FillMethod>& values);
void Describe(EnumBuilder<FillOrigin>& values);

// Draws a sprite, or without one a plain rectangle.
class Image : public Graphic, public ILayoutElement
{
public:
    Ref<Sprite> GetSprite() const { return _sprite; }
    void SetSprite(Ref<Sprite> sprite);

    // Is drawn in the sprite's place while it is set, and counts for no layout.
    Ref<Sprite> OverrideSprite() const { return _overrideSprite; }
    void SetOverrideSprite(Ref<Sprite> sprite) { Change(_overrideSprite, sprite); }

    // A sprite with borders gets shorter and keeps its round end; all else is cut.
    FillMethod Fill() const { return _fill; }

    bool IsClockwise() const { return _isClockwise; }

    // Cut to 0..1; NaN is 0.
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount);

    // The sprite's size; on an axis with borders, theirs.
    LayoutSizes Measure(RectAxis axis) override;

    static void Describe(TypeBuilder<Image>& type);

protected:
    void FillMesh(MeshBuilder& mesh) override;

private:
    template <class T>
    void Change(T& member, const T& value)
    {
        if (std::exchange(member, value) != value)
            MarkMesh();
    }

    void TakeWrittenMembers();
    void AddPicture(MeshBuilder& mesh, Sprite* sprite, const Rect& area) const;
    void AddStraightFill(MeshBuilder& mesh, Sprite* sprite, const Rect& area) const;
    void AddRadialFill(MeshBuilder& mesh, Sprite* sprite, const Rect& area) const;
    const MeshBuilder& WholePicture(Sprite* sprite, const Rect& area) const; // holds until the next call

    Ref<Sprite> _sprite;
    Ref<Sprite> _overrideSprite;
    bool _keepsAspect = false; // as large as fits, in the middle of the rectangle
    bool _isTiled = false;     // repeated at its own size, from the bottom left
    FillMethod _fill = FillMethod::None;
    FillOrigin _origin = FillOrigin::Bottom;
    bool _isClockwise = true;
    float _fillAmount = 1;

    Ref<Sprite> _measuredSprite;
};

}
