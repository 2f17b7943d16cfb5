#pragma once

#include "engine/ui/canvas/graphic.h"

namespace Lib::Engine
{

// Draws a texture or a render texture, the right way up; without one, nothing.
class RawImage : public Graphic
{
public:
    Ref<Texture> GetTexture() const { return _texture; }
    void SetTexture(Ref<Texture> texture);

    // the part that is shown, from 0 to 1
    const Rect& Coordinates() const { return _coordinates; }

    static void Describe(TypeBuilder<RawImage>& type);

protected:
    void FillMesh(MeshBuilder& mesh) override;

private:
    Ref<Texture> _texture;
    Rect _coordinates = MeshBuilder::WholeTexture;
};

}
