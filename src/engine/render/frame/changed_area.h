#pragma once

#include "engine/render/frame/culling.h"
#include "engine/render/frame/draw_list.h"
#include "engine/render/render_texture.h"

namespace Lib::Engine
{

// Where a camera's picture may differ from its last one.
//
// What is still looks the same as long as the camera stands and draws the same still things. So only the room of all
// others, now and in the last picture, must be drawn anew.
class ChangedArea
{
public:
    // Of a picture of that size, which holds the last one; the whole of it when that is of no use.
    PixelArea Next(const CameraView& view, const DrawList& list, int width, int height);

    // The picture was drawn in another way.
    void Forget() { _camera = nullptr; }

private:
    bool TakeStill(const DrawList& list);

    Ref<const Camera> _camera;
    Matrix4 _viewProjection{};
    Color _background;
    int _width = 0, _height = 0;
    std::vector<DrawList::Piece> _still;
    PixelArea _moving{};
};

}
