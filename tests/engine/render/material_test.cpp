// Which value a draw gets: blocks, materials, globals and defaults; swapped shaders; own materials; keywords.

#include "engine/render/material.h"

#include "engine/scene/copying.h"
#include "tests/support/drawing_test.h"

using namespace Lib::Engine;

namespace
{

class Values : public DrawingTest
{
protected:
    // one that draws what a GLSL expression gives
    Shader& ShaderOf(const std::string& head, const std::string& color)
    {
        auto& shader = _shaders.emplace_back();
        shader.SetName("Test");
        shader.SetText("//! pass Main\n" + head + R"(
            #ifdef VERTEX
            uniform mat4 ToWorld, ViewProjection;
            layout(location = 0) in vec3 Position;
            void main() { gl_Position = ViewProjection * ToWorld * vec4(Position, 1); }
            #else
            void main() { Out = vec4()" +
                       color + "); }\n#endif\n");
        return shader;
    }

    const int Tint = ShaderPropertyId("_Tint");

private:
    std::deque<Shader> _shaders;
};

}

TEST_F(Values, TheFirstThatHasOneWins)
{
    auto& shader = ShaderOf("//! property _Tint #ffff00\nuniform vec4 _Tint;", "_Tint");
    auto& material = MakeMaterial(&shader);
    auto& quad = AddQuad(material);
    PropertyBlock block;
    block.SetColor(Tint, Red);

    struct
    {
        bool InBlock, InMaterial, IsGlobal;
        const char* Expected;
    } cases[] = {
        {true, true, true, "red"},
        {false, true, true, "green"},
        {false, false, true, "blue"},
        {false, false, false, "yellow"},
    };
    for (auto& c : cases)
    {
        quad.SetBlock(c.InBlock ? block : PropertyBlock());
        material.Clear();
        GlobalShaderValues().Clear();
        if (c.InMaterial)
            material.SetColor(Tint, Green);
        if (c.IsGlobal)
            GlobalShaderValues().SetColor(Tint, Blue);
        EXPECT_EQ(ColorAt(), c.Expected);
    }
}

TEST_F(Values, EveryKindArrivesAndNoneIsLeftForTheNextDraw)
{
    Texture green;
    green.Create(1, 1, std::array{Color32::From(Green)});
    const std::array points{Vector4(0), Vector4(0, 1, 0, 9)};

    struct
    {
        const char *Uniform, *Color;
        std::function<void(Material&)> Set;
        const char* WhenUnset;
    } cases[] = {
        {"float _Tint", "0, _Tint, 0, 1", [&](auto& m) { m.SetFloat(Tint, 1); }, "black"},
        {"int _Tint", "0, _Tint == 16777217, 0, 1", [&](auto& m) { m.SetInt(Tint, 16777217); }, "black"},
        {"mat4 _Tint", "_Tint[1]", [&](auto& m) { m.SetMatrix(Tint, Matrix4(1)); }, "black"},
        {"vec3 _Tint[3]", "_Tint[1] + _Tint[2], 1", [&](auto& m) { m.SetVectors(Tint, points); }, "black"},
        {"sampler2D _Tint", "texture(_Tint, vec2(0))", [&](auto& m) { m.SetTexture(Tint, &green); }, "white"},
    };
    auto& near = AddShape(MeshShape::Quad, Plain(Red), {-0.5f, 0, 0}, {1, 2, 1});
    auto& far = AddQuad(Plain(Red), 1);
    for (auto& c : cases)
    {
        auto& shader = ShaderOf(Format("uniform {0};", c.Uniform), c.Color);
        near.SetSharedMaterial(&MakeMaterial(&shader));
        far.SetSharedMaterial(&MakeMaterial(&shader));
        c.Set(*near.SharedMaterial());
        EXPECT_EQ(ColorAt(10, 32), "green") << c.Uniform;
        EXPECT_EQ(ColorAt(50, 32), c.WhenUnset) << c.Uniform;
    }
}

TEST_F(Values, OutlastASwapOfTheShader)
{
    auto& other = ShaderOf("//! queue 3000\nuniform vec4 _Tint;", "_Tint");
    auto& material = Plain(Red);
    material.SetColor(Tint, Green);
    AddQuad(material);

    material.SetShader(&other);
    EXPECT_EQ(ColorAt(), "green");
    EXPECT_EQ(material.Queue(), 3000);

    material.SetShader(Shader::Find("Unlit"));
    EXPECT_EQ(ColorAt(), "red");
    EXPECT_EQ(material.Queue(), 2000);

    material.SetQueue(2100);
    material.SetShader(&other);
    EXPECT_EQ(material.Queue(), 2100);
}

TEST_F(Values, OwnMaterialsBelongToOneRenderer)
{
    auto& shared = Plain(Red);
    auto& quad = AddQuad(shared);
    const auto own = quad.OwnMaterial();
    own->SetMainColor(Green);
    EXPECT_EQ(ColorAt(), "green");
    EXPECT_EQ(quad.OwnMaterials().front(), own);
    EXPECT_EQ(shared.MainColor(), Red);

    auto& copy = Instantiate(quad);
    DestroyNow(quad.Node());
    EXPECT_EQ(ColorAt(), "red");
    EXPECT_FALSE(own);

    const auto replaced = copy.OwnMaterial();
    copy.SetSharedMaterial(&Plain(Blue));
    EXPECT_EQ(ColorAt(), "blue");
    EXPECT_FALSE(replaced);
}

TEST_F(Values, KeywordsChooseAVariant)
{
    auto& material = MakeMaterial(&ShaderOf(R"(
        //! keywords RED|GREEN BLUE
        const vec3 Color = vec3(0)
        #ifdef RED
            + vec3(1, 0, 0)
        #endif
        #ifdef GREEN
            + vec3(0, 1, 0)
        #endif
        #if defined(BLUE) || defined(UNDECLARED)
            + vec3(0, 0, 1)
        #endif
        ;)",
                                            "Color, 1"));
    AddQuad(material);

    struct
    {
        const char *OfMaterial, *Global, *Expected;
    } cases[] = {
        {"UNDECLARED", "", "black"}, {"GREEN", "", "green"},  {"", "BLUE", "blue"},
        {"GREEN", "BLUE", "cyan"},   {"GREEN", "RED", "red"}, // of one set only the first
    };
    for (auto& c : cases)
    {
        material.Keywords() = GlobalShaderKeywords() = {};
        material.Keywords().Set(c.OfMaterial, true);
        GlobalShaderKeywords().Set(c.Global, true);
        EXPECT_EQ(ColorAt(), c.Expected) << c.OfMaterial << " " << c.Global;
    }
}

TEST_F(Values, PropertiesSetTheBlend)
{
    AddQuad(Plain(Blue), 1);
    auto& glass = Plain({1, 0, 0, 0.5f});
    glass.SetQueue(RenderQueue::Transparent);
    AddQuad(glass);
    EXPECT_EQ(ColorAt(), "128 0 0");

    glass.SetInt(ShaderPropertyId("_DstBlend"), 1);
    EXPECT_EQ(ColorAt(), "128 0 255");
}

TEST_F(Values, AMissingOrRefusedShaderIsOneErrorAndMagenta)
{
    for (bool isThere : {false, true})
    {
        const RecordedLog log;
        auto& quad = AddQuad(MakeMaterial(isThere ? Ref<Shader>(&ShaderOf("", "Undeclared")) : Ref<Shader>()));
        EXPECT_EQ(ColorAt(), "magenta");
        EXPECT_EQ(ColorAt(), "magenta");
        EXPECT_EQ(log.Lines().size(), 1u);
        DestroyNow(quad.Node());
    }
    EXPECT_FALSE(Shader::Find("Missing"));
}
