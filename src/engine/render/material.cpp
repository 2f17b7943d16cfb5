#include "engine/render/material.h"

#include "engine/assets/content_checks.h"
#include "engine/describe/type_builder.h"
#include "engine/render/engine_values.h"

#include <algorithm>

namespace Lib::Engine
{

Material::Material(Ref<Shader> shader) : _shader(shader)
{
    if (shader)
        SetName(shader->Name());
}

std::unique_ptr<Material> Material::Copy() const
{
    auto copy = std::make_unique<Material>(_shader);
    copy->SetName(Name());
    // makes room for all that the shader knows, so that setting it later allocates nothing
    if (_shader)
        static_cast<ShaderValues&>(*copy) = _shader->Defaults();
    static_cast<ShaderValues&>(*copy) = *this;
    copy->_queue = _queue;
    copy->_keywords = _keywords;
    return copy;
}

int Material::Queue() const { return _queue ? *_queue : _shader ? _shader->Head().Queue : RenderQueue::Opaque; }

Color Material::MainColor() const
{
    const int id = EngineValues().Color;
    if (Has(id))
        return GetColor(id);
    return _shader && _shader->Defaults().Has(id) ? _shader->Defaults().GetColor(id) : Color::White();
}

void Material::SetMainColor(const Color& color) { SetColor(EngineValues().Color, color); }

bool Material::IsReady() const { return AskForTextures() && (!_shader || _shader->Defaults().AskForTextures()); }

void Material::TakeAuthoredValues()
{
    for (auto& keyword : _authoredKeywords)
        _keywords.Set(keyword, true);
    for (auto& [name, value] : _authoredFloats)
        SetFloat(ShaderPropertyId(name), value);
    for (auto& [name, value] : _authoredColors)
        SetColor(ShaderPropertyId(name), value);
    for (auto& [name, value] : _authoredVectors)
        SetVector(ShaderPropertyId(name), value);
    for (auto& [name, value] : _authoredTextures)
        SetTexture(ShaderPropertyId(name), value);
}

void Material::CheckContent(ContentInspection& content)
{
    content.ForEach<Material>([&](Material& material) {
        auto* shader = material._shader.Get();
        if (!shader)
            return;
        auto check = [&](const std::string& member, auto& values) {
            for (auto& [name, value] : values)
                if (!shader->Declares(name))
                    content.Report(material, member + "." + name, "a property of the shader " + shader->Name(),
                                   '"' + name + '"');
        };
        check("Floats", material._authoredFloats);
        check("Colors", material._authoredColors);
        check("Vectors", material._authoredVectors);
        check("Textures", material._authoredTextures);
    });
}

void Material::Describe(TypeBuilder<Material>& type)
{
    type.Define<Asset>({
        FIELD(_shader, .Json = "Shader"),
        FIELD(_queue, .Json = "Queue"),
        FIELD(_authoredKeywords, .Json = "Keywords"),
        FIELD(_authoredFloats, .Json = "Floats"),
        FIELD(_authoredColors, .Json = "Colors"),
        FIELD(_authoredVectors, .Json = "Vectors"),
        FIELD(_authoredTextures, .Json = "Textures"),
    });
    type.AfterLoad<&Material::TakeAuthoredValues>();
}

}
