#include "engine/render/import/shader_importers.h"

#include "engine/assets/importer.h"
#include "engine/base/text.h"
#include "engine/render/draw_now.h"
#include "engine/render/frame/draw_place.h"
#include "engine/render/graphics.h"
#include "engine/render/head_line.h"
#include "engine/render/shader_text.h"
#include "engine/render/texture_payload.h"

#include <render_makers.h>

namespace Lib::Engine
{

namespace
{

constexpr std::string_view ShaderFolder = "Shaders/";
constexpr int LargestPainting = 2048; // what every device can

// It stands after the painting's own text, whose lines so keep their numbers.
constexpr std::string_view Painter = R"(
//! pass Painter cull off depth always write off
varying vec2 PaintedAt;
#ifdef VERTEX
layout(location = 0) in vec3 PainterCorner;
void main() { PaintedAt = PainterCorner.xy * .5 + .5, gl_Position = vec4(PainterCorner, 1); }
#else
void main() { Out = Paint(PaintedAt); }
#endif
)";

// Hands each line to the reader, and reports those that it refuses. False when there were any.
bool ReadLines(SourceFile& source, const std::string& text, const std::function<void(std::string_view)>& read)
{
    bool isSound = true;
    for (int number = 1; auto line : Split(text, '\n'))
    {
        try
        {
            read(line);
        }
        catch (const FormatError& error)
        {
            source.Report(FaultInText(text, number, "a head line", error.Message()));
            isSound = false;
        }
        ++number;
    }
    return isSound;
}

// False, and a fault of the bake, when the device refuses the text.
bool Compiles(Shader& shader, const std::string& text, Bake& bake)
{
    RequireGraphics();
    shader.SetText(text);
    auto complaint = shader.Verify();
    if (complaint)
        bake.Report(*complaint);
    return !complaint;
}

void DescribeShader(SourceFile& source)
{
    auto text = TextWithIncludes(source);
    ShaderHead head;
    if (!ReadLines(source, text, [&](std::string_view line) { head.ReadLine(line); }))
        text.clear();
    else if (head.Passes.empty())
        source.Report(source.Path(), 0, "a line \"//! pass NAME\"", "none");

    JsonValue::Object textures;
    for (auto& property : head.Properties)
        if (!property.DefaultTexture.empty())
            textures.push_back({property.Name, property.DefaultTexture});

    auto& address = source.Address();
    source.GiveAsset("Shader", {{"Path", address.substr(address.starts_with(ShaderFolder) ? ShaderFolder.size() : 0)},
                                {"Text", text},
                                {"DefaultTextures", std::move(textures)}});
    source.AddBake({[text](Bake& bake) {
                        Shader shader;
                        Compiles(shader, text, bake);
                    },
                    BakeThread::Main});
}

struct PaintingHead
{
    int Width = 0;
    int Height = 0;
    TextureSettings Settings;

    void Read(HeadLine& line)
    {
        if (!line.Take("size"))
            line.Expect("size");
        Width = line.Integer(1, LargestPainting);
        Height = line.Integer(1, LargestPainting);
        while (!line.IsAtEnd())
            if (line.Take("repeat"))
                Settings.Repeats = true;
            else if (line.Take("mips"))
                Settings.MipLevels = 0;
            else if (line.Take("data"))
                Settings.IsData = true;
            else if (line.Take("rough"))
                Settings.IsSmooth = false;
            else
                line.Expect("repeat, mips, data or rough");
    }
};

void Paint(Bake& bake, const std::string& address, const PaintingHead& head, const std::string& text)
{
    Shader shader;
    if (!Compiles(shader, text + std::string(Painter), bake))
        return;
    const KeptDrawPlace kept;
    const Material material(&shader);
    RenderTexture canvas(address, head.Width, head.Height, 0);
    DrawNow::Blit(nullptr, &canvas, &material);
    WriteTexturePayload(bake, address, head.Width, head.Height, canvas.ReadPixels());
}

void DescribePainting(SourceFile& source)
{
    PaintingHead head;
    std::string body; // its head line would mean nothing to a shader
    const bool isSound = ReadLines(source, TextWithIncludes(source), [&](std::string_view text) {
        auto line = HeadLine::Of(text);
        body.append(line ? "" : text).push_back('\n');
        if (line)
            head.Read(*line);
    });
    if (isSound && head.Width == 0)
        source.Report(source.Path(), 0, "a line \"//! size WIDTH HEIGHT\"", "none");

    GiveTexture(source, source.Address(), head.Width, head.Height, head.Settings);
    source.AddBake(
        {[=, address = source.Address()](Bake& bake) { Paint(bake, address, head, body); }, BakeThread::Main});
}

}

void RegisterShaderImporter()
{
    Importers::Add({.Ending = ".shader", .Makers = renderMakers, .Describe = DescribeShader});
}
void RegisterPaintingImporter()
{
    Importers::Add({.Ending = ".painting", .Makers = renderMakers, .Describe = DescribePainting});
}

}
