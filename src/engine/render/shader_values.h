#pragma once

#include "engine/assets/ref.h"
#include "engine/base/color.h"
#include "engine/base/vectors.h"
#include "engine/render/shader_property.h"
#include "engine/render/texture.h"

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// Values for shaders, by the ids of ShaderPropertyId. A draw takes each from the first that has it: the renderer's
// block, the material, the globals, the shader's defaults. Without any, numbers are 0 and a texture is white.
//
// Setting a value again and assigning a whole set allocate nothing once there is room.
class ShaderValues
{
public:
    void SetFloat(int id, float value);
    void SetInt(int id, int value);
    void SetColor(int id, const Color& value);
    void SetVector(int id, const Vector4& value);
    void SetMatrix(int id, const Matrix4& value);
    void SetVectors(int id, std::span<const Vector4> values);

    // One that is none, or is destroyed later, counts as not set.
    void SetTexture(int id, Ref<Texture> value);

    // All 0, or none, for what isn't set. Floats and integers read as each other, and so do colours and vectors.
    float GetFloat(int id) const;
    Color GetColor(int id) const;
    Vector4 GetVector(int id) const;
    Ref<Texture> GetTexture(int id) const;

    bool Has(int id) const { return Find(id) != nullptr; }
    bool IsEmpty() const { return _entries.empty(); }
    void Clear();

    // False while one of its textures is on its way. Asks for all of them.
    bool AskForTextures() const;

    // For the renderer.
    struct Entry
    {
        int Id;
        std::uint32_t First = 0; // of its numbers
        std::uint32_t Count = 0;
        std::uint32_t Room = 0;
        int Whole = 0; // the first number as an integer, exactly
        Ref<Texture> Image = {};
    };
    const Entry* Find(int id) const;
    std::span<const float> NumbersOf(const Entry& entry) const { return {_numbers.data() + entry.First, entry.Count}; }

private:
    Entry& SetNumbers(int id, std::span<const float> numbers);
    void GetNumbers(int id, std::span<float> numbers) const;

    std::vector<Entry> _entries;
    std::vector<float> _numbers;
};

// Values of one renderer that win over its materials'. It is copied in and out, and makes no material.
using PropertyBlock = ShaderValues;

// Keywords that are on. Only those that a shader declares make variants of it.
class ShaderKeywords
{
public:
    void Set(std::string_view keyword, bool isOn) { Set(ShaderPropertyId(keyword), isOn); }
    bool IsOn(std::string_view keyword) const { return IsOn(ShaderPropertyId(keyword)); }

    void Set(int id, bool isOn);
    bool IsOn(int id) const;

private:
    std::vector<int> _on;
};

ShaderValues& GlobalShaderValues();

// A keyword is on when it is on here or in the material.
ShaderKeywords& GlobalShaderKeywords();

}
