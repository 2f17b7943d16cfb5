#pragma once

#include "engine/render/render_texture.h"

#include <cstdint>
#include <memory>
#include <optional>

namespace Lib::Engine::Gl
{

struct SurfaceForm
{
    int Width;
    int Height;
    TextureSettings Settings = {};
    int DepthBits = 0;
    TextureContents Contents = TextureContents::Colors;
    int Samples = 1; // with more than one it can only be drawn into and copied
};

// Pixels on the device, to read from and to draw into. Their contents are unknown at first.
class Surface
{
public:
    explicit Surface(const SurfaceForm& form);
    Surface(const Surface&) = delete;
    Surface& operator=(const Surface&) = delete;
    ~Surface();

    // the window's own picture, which has this size now
    static Surface& OfWindow(int width, int height);

    // what an unset texture reads as
    static Surface& White();

    int Width() const { return _form.Width; }
    int Height() const { return _form.Height; }

    // Another one with each change of any surface's pixels.
    std::uint64_t ChangeNumber() const { return _changeNumber; }
    static std::uint64_t LastChangeNumber();

    // Smaller levels follow: those of a part in whole blocks at once, any others when all is next read.
    void Upload(const PixelArea& area, std::span<const Color32> pixels);
    std::vector<Color32> Read();

    // Before the draw binds its target: it may have to resolve samples.
    void BindForReading(int unit);
    void BindForDrawing();

    // Stretched to the other's size, where only an area of it may be written; depth only between equal sizes.
    void CopyColorsTo(Surface& other, const std::optional<PixelArea>& area = {});
    void CopyDepthTo(Surface& other);

    // Until EndSamples, draws go to a stand-in with so many samples and with depth, whose contents are unknown at
    // first. Reading sees them all the same. With one sample there is no stand-in.
    void BeginSamples(int samples);
    void EndSamples(bool keepsDepth);

private:
    Surface() = default;

    void MakeTexture();
    void UploadLevel(int level, const PixelArea& area, std::span<const Color32> pixels);
    bool IsPartInBlocks(const PixelArea& area) const;
    unsigned MakeBuffer(unsigned format, unsigned attachment) const;
    unsigned Frame();
    Surface& Drawn() { return _usesSamples ? *_sampled : *this; }
    void Blit(Surface& to, unsigned parts, const std::optional<PixelArea>& area = {});
    void MarkChanged();
    void Resolve();
    std::int64_t Bytes() const;

    SurfaceForm _form{};
    bool _isWindow = false;
    int _levels = 1;
    bool _hasStaleLevels = false;
    std::uint64_t _changeNumber = 0;

    unsigned _texture = 0;
    unsigned _frame = 0; // made when it is first needed, with its buffers
    unsigned _colorBuffer = 0;
    unsigned _depthBuffer = 0;

    std::unique_ptr<Surface> _sampled;
    bool _usesSamples = false;
    bool _isResolved = true;
};

}
