#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/content_fault.h"
#include "engine/assets/payload.h"
#include "engine/base/ordered_map.h"
#include "engine/render/shader_head.h"
#include "engine/render/shader_values.h"

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

namespace Gl
{
class Program;
}

// The program by which surfaces are drawn: one GLSL file under content/Shaders/, with the head lines of shader_head.h.
//
// A pass is compiled with its name and the keywords that are on defined, once as VERTEX and once as FRAGMENT. In both,
// `varying` declares what the first hands to the second, whose result is `Out`. Engine.glsl has what the engine gives.
//
// Its payload is one tiny draw of each pass, because software renderers compile only then.
class Shader : public Asset, public IPayload
{
public:
    // The pass that draws into the shadow map, and never into a picture.
    static constexpr std::string_view ShadowPass = "Shadow";

    // A pass in which only the outline of things counts, as in the one above. Both draw a mesh's silhouette.
    static constexpr std::string_view SilhouettePass = "Silhouette";

    Shader();
    ~Shader() override;

    // By its path below Shaders/, at once; none when there is no such shader.
    static Ref<Shader> Find(std::string_view name);

    // those that are loaded
    static std::span<Shader* const> All();

    // For shaders made in code. The text has its includes in place; a wrong head line is a FormatError.
    void SetText(std::string text);

    const ShaderHead& Head() const { return _head; }
    int PassCount() const { return static_cast<int>(_head.Passes.size()); }

    bool Declares(std::string_view property) const;
    const ShaderValues& Defaults() const { return _defaults; }

    // For the renderer: the variant for these and the global keywords. None, after one error, when the device refuses
    // it.
    Gl::Program* OnDevice(int pass, const ShaderKeywords& keywords);

    // Compiles every pass in every variant. Answers the device's first complaint, at its line of the source.
    std::optional<ContentFault> Verify() const;

    bool BringPayload(bool isAwaited) override;
    void FreePayload() override {}

    static void Describe(TypeBuilder<Shader>& type);

private:
    struct Variant;

    // One number for a choice of keywords: a digit for each set, which is 0 where none of it is on.
    using Choice = int;

    void TakeAuthoredText();
    Choice ChoiceOf(const ShaderKeywords& keywords) const;
    std::unique_ptr<Gl::Program> Compile(int pass, Choice choice, ContentFault& complaint) const;

    std::string _path; // below Shaders/
    std::string _text; // as shader_text.h makes it
    Map<std::string, Ref<Texture>> _defaultTextures;

    ShaderHead _head;
    ShaderValues _defaults;
    std::vector<std::vector<int>> _keywordIds; // as the head's sets
    std::vector<Variant> _variants;
    bool _hasComplained = false;
    bool _isWarm = false;
};

}
