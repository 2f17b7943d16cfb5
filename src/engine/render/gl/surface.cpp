#include "engine/render/gl/surface.h"

#include "engine/render/gl/context.h"
#include "engine/render/gl/functions.h"
#include "engine/render/render_statistics.h"

#include <algorithm>
#include <bit>

namespace Lib::Engine::Gl
{

namespace
{

// The last unit that every device has is kept for uploads, so that they disturb no draw.
constexpr GLenum UploadUnit = GL_TEXTURE0 + 31;

std::uint64_t lastChangeNumber = 0;

GLenum DepthFormat(int bits) { return bits == 16 ? GL_DEPTH_COMPONENT16 : GL_DEPTH24_STENCIL8; }
GLenum DepthAttachment(int bits) { return bits == 16 ? GL_DEPTH_ATTACHMENT : GL_DEPTH_STENCIL_ATTACHMENT; }

int LevelsOf(const SurfaceForm& form)
{
    const int all = std::bit_width(static_cast<unsigned>(std::max(form.Width, form.Height)));
    return form.Settings.MipLevels <= 0 ? all : std::min(all, form.Settings.MipLevels);
}

// Each pixel is the mean of four.
std::vector<Color32> Halved(int width, int height, std::span<const Color32> pixels)
{
    std::vector<Color32> halved;
    halved.reserve(pixels.size() / 4);
    for (int y = 0; y < height; y += 2)
        for (int x = 0; x < width; x += 2)
        {
            const auto *lower = &pixels[std::size_t(y) * width + x], *upper = lower + width;
            auto mean = [&](std::uint8_t Color32::* part) {
                return std::uint8_t((lower[0].*part + lower[1].*part + upper[0].*part + upper[1].*part + 2) / 4);
            };
            halved.push_back({mean(&Color32::R), mean(&Color32::G), mean(&Color32::B), mean(&Color32::A)});
        }
    return halved;
}

}

Surface::Surface(const SurfaceForm& form) : _form(form), _levels(LevelsOf(form))
{
    MarkChanged();
    if (form.Samples == 1)
        MakeTexture();

    auto& statistics = CurrentRenderStatistics();
    ++statistics.TexturesMade;
    ++statistics.Textures;
    statistics.TextureBytes += Bytes();
}

Surface::~Surface()
{
    if (!IsOpen() || _isWindow)
        return;
    gl.DeleteFramebuffers(1, &_frame);
    gl.DeleteRenderbuffers(1, &_colorBuffer);
    gl.DeleteRenderbuffers(1, &_depthBuffer);
    gl.DeleteTextures(1, &_texture);

    auto& statistics = CurrentRenderStatistics();
    --statistics.Textures;
    statistics.TextureBytes -= Bytes();
}

Surface& Surface::OfWindow(int width, int height)
{
    static Surface window;
    window._isWindow = true;
    window._form = {.Width = width, .Height = height, .DepthBits = 24};
    return window;
}

Surface& Surface::White()
{
    static const auto white = [] {
        auto surface = std::make_unique<Surface>(SurfaceForm{1, 1});
        surface->Upload({0, 0, 1, 1}, std::array{Color32::White()});
        return surface;
    }();
    return *white;
}

std::int64_t Surface::Bytes() const
{
    const auto pixels = std::int64_t{_form.Width} * _form.Height * _form.Samples;
    const auto colors = _form.Contents == TextureContents::Colors ? pixels * 4 : 0;
    return colors + (_levels > 1 ? colors / 3 : 0) + pixels * (_form.DepthBits == 24 ? 4 : _form.DepthBits / 8);
}

void Surface::MakeTexture()
{
    gl.GenTextures(1, &_texture);
    gl.ActiveTexture(UploadUnit);
    gl.BindTexture(GL_TEXTURE_2D, _texture);
    const bool hasColors = _form.Contents == TextureContents::Colors;
    gl.TexStorage2D(GL_TEXTURE_2D, _levels, hasColors ? GL_RGBA8 : DepthFormat(_form.DepthBits), Width(), Height());

    // plain depth cannot be filtered
    const bool isSmooth = _form.Settings.IsSmooth && _form.Contents != TextureContents::Depth;
    const GLint filter = isSmooth ? GL_LINEAR : GL_NEAREST;
    const GLint levelFilter = isSmooth ? GL_LINEAR_MIPMAP_NEAREST : GL_NEAREST_MIPMAP_NEAREST;
    gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, _levels > 1 ? levelFilter : filter);
    for (GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        gl.TexParameteri(GL_TEXTURE_2D, axis, _form.Settings.Repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    if (_form.Contents == TextureContents::Shadow)
        gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
}

unsigned Surface::MakeBuffer(unsigned format, unsigned attachment) const
{
    GLuint buffer = 0;
    gl.GenRenderbuffers(1, &buffer);
    gl.BindRenderbuffer(GL_RENDERBUFFER, buffer);
    gl.RenderbufferStorageMultisample(GL_RENDERBUFFER, _form.Samples > 1 ? _form.Samples : 0, format, Width(),
                                      Height());
    gl.FramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
    return buffer;
}

unsigned Surface::Frame()
{
    if (_frame || _isWindow)
        return _frame;
    gl.GenFramebuffers(1, &_frame);
    gl.BindFramebuffer(GL_FRAMEBUFFER, _frame);
    if (_form.Contents != TextureContents::Colors)
    {
        const GLenum none = GL_NONE;
        gl.FramebufferTexture2D(GL_FRAMEBUFFER, DepthAttachment(_form.DepthBits), GL_TEXTURE_2D, _texture, 0);
        gl.DrawBuffers(1, &none);
        return _frame;
    }

    if (_texture)
        gl.FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture, 0);
    else
        _colorBuffer = MakeBuffer(GL_RGBA8, GL_COLOR_ATTACHMENT0);
    if (_form.DepthBits > 0)
        _depthBuffer = MakeBuffer(DepthFormat(_form.DepthBits), DepthAttachment(_form.DepthBits));
    return _frame;
}

std::uint64_t Surface::LastChangeNumber() { return lastChangeNumber; }

void Surface::MarkChanged() { _changeNumber = ++lastChangeNumber; }

void Surface::Upload(const PixelArea& area, std::span<const Color32> pixels)
{
    MarkChanged();
    gl.ActiveTexture(UploadUnit);
    gl.BindTexture(GL_TEXTURE_2D, _texture);
    UploadLevel(0, area, pixels);
    if (_hasStaleLevels || !IsPartInBlocks(area))
    {
        _hasStaleLevels = true;
        return;
    }

    // the device would make those of all the texture, which takes longer than a frame
    PixelArea part = area;
    std::vector<Color32> smaller;
    for (int level = 1; level < _levels; ++level)
    {
        smaller = Halved(part.Width, part.Height, smaller.empty() ? pixels : smaller);
        part = {part.X / 2, part.Y / 2, part.Width / 2, part.Height / 2};
        UploadLevel(level, part, smaller);
    }
}

void Surface::UploadLevel(int level, const PixelArea& area, std::span<const Color32> pixels)
{
    gl.TexSubImage2D(GL_TEXTURE_2D, level, area.X, area.Y, area.Width, area.Height, GL_RGBA, GL_UNSIGNED_BYTE,
                     pixels.data());
    CurrentRenderStatistics().BytesUploaded += static_cast<std::int64_t>(pixels.size_bytes());
}

// Whether each of its pixels in the smallest level is made of its own pixels alone.
bool Surface::IsPartInBlocks(const PixelArea& area) const
{
    const int block = 1 << (_levels - 1);
    const bool isWhole = area.Width == Width() && area.Height == Height();
    return !isWhole && area.X % block == 0 && area.Y % block == 0 && area.Width % block == 0 &&
           area.Height % block == 0;
}

std::vector<Color32> Surface::Read()
{
    Resolve();
    std::vector<Color32> pixels(static_cast<std::size_t>(Width()) * Height());
    gl.BindFramebuffer(GL_FRAMEBUFFER, Frame());
    gl.ReadPixels(0, 0, Width(), Height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    ++CurrentRenderStatistics().ReadsFromDevice;
    return pixels;
}

void Surface::BindForReading(int unit)
{
    Resolve();
    gl.ActiveTexture(GL_TEXTURE0 + unit);
    gl.BindTexture(GL_TEXTURE_2D, _texture);
    if (std::exchange(_hasStaleLevels, false) && _levels > 1)
        gl.GenerateMipmap(GL_TEXTURE_2D);
}

void Surface::BindForDrawing()
{
    gl.BindFramebuffer(GL_FRAMEBUFFER, Drawn().Frame());
    _isResolved = !_usesSamples;
    _hasStaleLevels = true;
    MarkChanged();
}

void Surface::Blit(Surface& to, unsigned parts, const std::optional<PixelArea>& area)
{
    const auto source = Frame();
    const auto target = to.Frame();
    gl.BindFramebuffer(GL_READ_FRAMEBUFFER, source);
    gl.BindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
    SetScissor(area);
    const bool isStretched = Width() != to.Width() || Height() != to.Height();
    gl.BlitFramebuffer(0, 0, Width(), Height(), 0, 0, to.Width(), to.Height(), parts,
                       isStretched ? GL_LINEAR : GL_NEAREST);
    to._hasStaleLevels = true;
    to.MarkChanged();
    ++CurrentRenderStatistics().FullscreenPasses;
}

void Surface::CopyColorsTo(Surface& other, const std::optional<PixelArea>& area)
{
    Resolve();
    Blit(other, GL_COLOR_BUFFER_BIT, area);
}

void Surface::CopyDepthTo(Surface& other) { Drawn().Blit(other, GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT); }

void Surface::BeginSamples(int samples)
{
    samples = std::min(samples, Info().MostSamples);
    _usesSamples = samples > 1;
    if (!_usesSamples)
        _sampled.reset();
    else if (!_sampled || _sampled->_form.Samples != samples)
        _sampled = std::make_unique<Surface>(
            SurfaceForm{.Width = Width(), .Height = Height(), .DepthBits = 24, .Samples = samples});
}

void Surface::Resolve()
{
    if (!std::exchange(_isResolved, true))
        _sampled->Blit(*this, GL_COLOR_BUFFER_BIT);
}

void Surface::EndSamples(bool keepsDepth)
{
    Resolve();
    if (_usesSamples && keepsDepth)
        CopyDepthTo(*this);
    _usesSamples = false;
}

}
