#include "engine/render/shader.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/baked_asset.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/content_loads.h"
#include "engine/base/engine_log.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/render/frame/warm_up.h"
#include "engine/render/gl/context.h"
#include "engine/render/gl/program.h"
#include "engine/render/shader_text.h"

#include <algorithm>

namespace Lib::Engine
{

struct Shader::Variant
{
    bool WasCompiled = false;
    std::unique_ptr<Gl::Program> Program;
};

static std::vector<Shader*>& Loaded()
{
    static auto& shaders = *new std::vector<Shader*>;
    return shaders;
}

Shader::Shader() { Loaded().push_back(this); }
Shader::~Shader() { std::erase(Loaded(), this); }

std::span<Shader* const> Shader::All() { return Loaded(); }

// Past the catalogue's loads: waiting for one of those would call the receivers of all others, maybe in mid-frame.
Ref<Shader> Shader::Find(std::string_view name)
{
    return Catalogue::Files().Store().Load<Shader>("Shaders/" + std::string(name));
}

void Shader::SetText(std::string text)
{
    ShaderHead head;
    for (auto line : Split(text, '\n'))
        head.ReadLine(line);
    _head = std::move(head);
    _text = std::move(text);

    _defaults.Clear();
    for (auto& property : _head.Properties)
    {
        const int id = ShaderPropertyId(property.Name);
        Vector4 numbers(0);
        std::ranges::copy(property.Default, &numbers.x);
        auto* texture = _defaultTextures.Find(property.Name);
        if (!property.Default.empty())
            _defaults.SetVector(id, numbers);
        else // also without one, since a material makes room for all that is declared
            _defaults.SetTexture(id, texture ? *texture : nullptr);
    }

    _keywordIds.clear();
    for (auto& set : _head.KeywordSets)
        std::ranges::transform(set, std::back_inserter(_keywordIds.emplace_back()), ShaderPropertyId);

    _variants.clear();
    _variants.resize(_head.Passes.size() * static_cast<std::size_t>(_head.VariantCount()));
    _hasComplained = _isWarm = false;
}

void Shader::TakeAuthoredText()
{
    if (!_path.empty())
        SetName(_path);
    SetText(_text);
}

bool Shader::Declares(std::string_view property) const
{
    return std::ranges::find(_head.Properties, property, &DeclaredProperty::Name) != _head.Properties.end();
}

Shader::Choice Shader::ChoiceOf(const ShaderKeywords& keywords) const
{
    Choice choice = 0;
    int digitWorth = 1;
    for (auto& set : _keywordIds)
    {
        auto on =
            std::ranges::find_if(set, [&](int id) { return keywords.IsOn(id) || GlobalShaderKeywords().IsOn(id); });
        if (on != set.end())
            choice += digitWorth * static_cast<int>(on - set.begin() + 1);
        digitWorth *= static_cast<int>(set.size() + 1);
    }
    return choice;
}

std::unique_ptr<Gl::Program> Shader::Compile(int pass, Choice choice, ContentFault& complaint) const
{
    std::vector<std::string> defines{_head.Passes[pass].Name};
    for (auto& set : _head.KeywordSets)
    {
        const int base = static_cast<int>(set.size() + 1);
        if (const int digit = choice % base; digit > 0)
            defines.push_back(set[digit - 1]);
        choice /= base;
    }

    Gl::Program::Complaint said;
    auto program = Gl::Program::Compile(defines, _text, said);
    if (!program)
        complaint = FaultInText(_text, said.Line, "GLSL that compiles", said.Text);
    return program;
}

Gl::Program* Shader::OnDevice(int pass, const ShaderKeywords& keywords)
{
    const auto choice = ChoiceOf(keywords);
    auto& variant = _variants[static_cast<std::size_t>(choice * PassCount() + pass)];
    if (std::exchange(variant.WasCompiled, true))
        return variant.Program.get();
    _isWarm = true; // what draws in earnest needs no tiny draw

    ContentFault complaint;
    variant.Program = Compile(pass, choice, complaint);
    if (!variant.Program && !std::exchange(_hasComplained, true))
        EngineLog::Error("The graphics driver refuses the shader {0}: {1}", Name(), complaint.Text());
    return variant.Program.get();
}

std::optional<ContentFault> Shader::Verify() const
{
    ContentFault complaint;
    for (int pass = 0; pass < PassCount(); ++pass)
        for (Choice choice = 0; choice < _head.VariantCount(); ++choice)
            if (!Compile(pass, choice, complaint))
                return complaint;
    return {};
}

bool Shader::BringPayload(bool isAwaited)
{
    if (_isWarm || !Gl::IsOpen())
        return true;

    // One takes longer than a frame; so at least a loading screen moves between them.
    static std::int64_t frameOfLast = -1;
    if (std::exchange(frameOfLast, Clock::FrameNumber()) == Clock::FrameNumber() && !isAwaited &&
        !BakedAsset::IsAlwaysAwaited)
        return false;

    _isWarm = true;
    WarmUp(*this);
    return true;
}

void Shader::Describe(TypeBuilder<Shader>& type)
{
    type.Define<Asset>({
        FIELD(_path, .Json = "Path"),
        FIELD(_text, .Json = "Text"),
        FIELD(_defaultTextures, .Json = "DefaultTextures"),
    });
    type.AfterLoad<&Shader::TakeAuthoredText>();
}

}
