#pragma once

#include "engine/assets/asset.h"
#include "engine/base/ordered_map.h"
#include "engine/render/shader.h"
#include "engine/render/shader_values.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Lib::Engine
{

class ContentInspection;

// How a surface is drawn: a shader with its values. It keeps them all by name, also those that its shader doesn't
// know, so swapping the shader and back changes nothing. Without a shader it draws in magenta.
//
//   { "$type": "Material", "Shader": "Shaders/Prop", "Queue": 2100, "Keywords": ["WATER_REFRACTION"],
//     "Floats": {}, "Colors": { "_Color": "#808080" }, "Vectors": {}, "Textures": {} }
class Material : public Asset, public ShaderValues
{
public:
    Material() = default;
    explicit Material(Ref<Shader> shader);

    // with the same name, shader, values, keywords and queue
    std::unique_ptr<Material> Copy() const;

    Ref<Shader> GetShader() const { return _shader; }
    void SetShader(Ref<Shader> shader) { _shader = shader; }

    // the shader's, unless it has one of its own
    int Queue() const;
    void SetQueue(std::optional<int> queue) { _queue = queue; }

    // "_Color": its own, else its shader's default, else white
    Color MainColor() const;
    void SetMainColor(const Color& color);

    ShaderKeywords& Keywords() { return _keywords; }
    const ShaderKeywords& Keywords() const { return _keywords; }

    // False while one of its textures is on its way; it asks for them then.
    bool IsReady() const;

    // For the renderer: true only the first time.
    bool ShouldReportMissingShader() const { return !std::exchange(_wasReported, true); }

    // Reports the values in material files that their shaders don't declare.
    static void CheckContent(ContentInspection& content);

    static void Describe(TypeBuilder<Material>& type);

private:
    void TakeAuthoredValues();

    Ref<Shader> _shader;
    std::optional<int> _queue;
    ShaderKeywords _keywords;
    mutable bool _wasReported = false;

    // as its file gives them
    std::vector<std::string> _authoredKeywords;
    Map<std::string, float> _authoredFloats;
    Map<std::string, Color> _authoredColors;
    Map<std::string, Vector4> _authoredVectors;
    Map<std::string, Ref<Texture>> _authoredTextures;
};

}
