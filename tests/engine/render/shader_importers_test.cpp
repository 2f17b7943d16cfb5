#include "engine/assets/content_build.h"
#include "tests/support/drawing_test.h"

using namespace Lib::Engine;

namespace
{

using Files = std::map<std::string, std::string>;

class ShaderSources : public DrawingTest
{
protected:
    std::vector<std::string> Bake(Files files)
    {
        files["Project.asset"] = R"({ "$type": "ProjectSettings" })";
        MemoryFolder source(std::move(files));
        return BuildContent(source, *Build, {.WithBakes = true}).Faults;
    }

    std::unique_ptr<MemoryFolder> Build = std::make_unique<MemoryFolder>();
};

}

TEST_F(ShaderSources, AMistakeIsOneFaultWithItsFileAndLine)
{
    const Files sound{
        {"Shaders/Hidden/A.shader",
         "//! pass Main\n#include \"Light.glsl\"\n#include \"Light.glsl\"\nvoid main() {}\n"},
        {"Shaders/Light.glsl", "//! keywords SOFT\n//! property _Power 1\n"},
    };
    ASSERT_EQ(Bake(sound), std::vector<std::string>());

    struct
    {
        const char *File, *Added, *Beginning;
    } cases[] = {
        {"Shaders/Light.glsl", "float x = typo;", "Shaders/Light.glsl: line 3: expected GLSL that compiles"},
        {"Shaders/Light.glsl", "#ifdef SOFT\ntypo\n#endif", "Shaders/Light.glsl: line 4: expected GLSL"},
        {"Shaders/Hidden/A.shader", "\nfloat x = typo;", "Shaders/Hidden/A.shader: line 6: expected GLSL"},
        {"Shaders/Light.glsl", "//! pass B cull sideways", "Shaders/Light.glsl: line 3: expected a head line"},
        {"Shaders/Light.glsl", "#include \"../../etc/passwd\"", "Shaders/Light.glsl: line 3: expected a file"},
        {"Shaders/B.shader", "void main() {}", "Shaders/B.shader: expected a line \"//! pass"},
        {"B.painting", "//! size 4 0", "B.painting: line 1: expected a head line"},
        {"B.painting", "//! size 4 4\nvec4 Paint(vec2 uv) { return uv; }", "B.painting: line 2: expected GLSL"},
        {"B.asset", R"({ "$type": "Material", "Shader": "Shaders/Hidden/A", "Floats": { "_Power": 2, "_Powr": 2 } })",
         "B.asset: Floats._Powr: expected a property of the shader Hidden/A"},
    };
    for (auto& c : cases)
    {
        auto files = sound;
        files[c.File] += c.Added;
        const auto faults = Bake(files);
        ASSERT_EQ(faults.size(), 1u) << c.Added << testing::PrintToString(faults);
        EXPECT_TRUE(faults[0].starts_with(c.Beginning)) << faults[0];
    }
}

TEST_F(ShaderSources, AMistakeInAnIncludeOfManyIsOneFault)
{
    auto files = EngineShaders();
    files["Shaders/Engine.glsl"].insert(0, "float x = typo;\n");
    const auto faults = Bake(files);
    ASSERT_EQ(faults.size(), 1u) << testing::PrintToString(faults);
    EXPECT_TRUE(faults[0].starts_with("Shaders/Engine.glsl: line 1:")) << faults[0];
}

TEST_F(ShaderSources, APaintingIsAShadersDefaultTextureAndIsWaitedFor)
{
    ASSERT_EQ(Bake({{"Flag.painting", "//! size 2 2 rough\nvec4 Paint(vec2 uv) { return vec4(step(.5, uv), 0, 1); }"},
                    {"Shaders/Flag.shader", R"(
                        //! property _Flag texture Flag
                        //! pass Main
                        uniform sampler2D _Flag;
                        #ifdef VERTEX
                        layout(location = 0) in vec3 Position;
                        void main() { gl_Position = vec4(Position * 2., 1); }
                        #else
                        void main() { Out = texture(_Flag, gl_FragCoord.xy / 64.); }
                        #endif)"}}),
              std::vector<std::string>());
    StartContent(std::move(Build), FileForm::Build);

    // until it is there the renderer draws nothing, rather than white
    auto& quad = AddQuad(MakeMaterial(Shader::Find("Flag")));
    std::string shown;
    while (!quad.IsVisible())
    {
        ASSERT_TRUE(shown.empty() || shown == "black");
        shown = ColorAt(8, 56);
    }
    EXPECT_EQ(shown, "green");
    EXPECT_EQ(ColorAt(56, 8), "red");
}
