#include "engine/render/shader_values.h"

#include "engine/base/numbers.h"

#include <algorithm>

namespace Lib::Engine
{

ShaderValues::Entry& ShaderValues::SetNumbers(int id, std::span<const float> numbers)
{
    auto found = std::ranges::find(_entries, id, &Entry::Id);
    auto& entry = found != _entries.end() ? *found : _entries.emplace_back(id);
    entry.Count = static_cast<std::uint32_t>(numbers.size());
    if (entry.Count > entry.Room)
    {
        entry.First = static_cast<std::uint32_t>(_numbers.size());
        entry.Room = entry.Count;
        _numbers.resize(_numbers.size() + entry.Room);
    }
    std::ranges::copy(numbers, _numbers.begin() + entry.First);
    entry.Whole = numbers.empty() ? 0 : TruncTo<int>(numbers.front());
    entry.Image = nullptr;
    return entry;
}

void ShaderValues::SetFloat(int id, float value) { SetNumbers(id, std::array{value}); }
void ShaderValues::SetInt(int id, int value) { SetNumbers(id, std::array{static_cast<float>(value)}).Whole = value; }
void ShaderValues::SetColor(int id, const Color& value) { SetVector(id, {value.R, value.G, value.B, value.A}); }
void ShaderValues::SetVector(int id, const Vector4& value) { SetVectors(id, {&value, 1}); }
void ShaderValues::SetMatrix(int id, const Matrix4& value) { SetVectors(id, {&value[0], 4}); }
void ShaderValues::SetTexture(int id, Ref<Texture> value) { SetNumbers(id, {}).Image = value; }

void ShaderValues::SetVectors(int id, std::span<const Vector4> values)
{
    SetNumbers(id, {reinterpret_cast<const float*>(values.data()), values.size() * 4});
}

const ShaderValues::Entry* ShaderValues::Find(int id) const
{
    for (auto& entry : _entries)
        if (entry.Id == id)
            return entry.Count > 0 || entry.Image ? &entry : nullptr;
    return nullptr;
}

void ShaderValues::GetNumbers(int id, std::span<float> numbers) const
{
    if (auto* entry = Find(id))
        std::copy_n(NumbersOf(*entry).begin(), std::min<std::size_t>(entry->Count, numbers.size()), numbers.begin());
}

float ShaderValues::GetFloat(int id) const { return GetVector(id).x; }

Color ShaderValues::GetColor(int id) const
{
    const auto value = GetVector(id);
    return {value.x, value.y, value.z, value.w};
}

Vector4 ShaderValues::GetVector(int id) const
{
    Vector4 value(0);
    GetNumbers(id, {&value.x, 4});
    return value;
}

Ref<Texture> ShaderValues::GetTexture(int id) const
{
    auto* entry = Find(id);
    return entry ? entry->Image : nullptr;
}

void ShaderValues::Clear()
{
    _entries.clear();
    _numbers.clear();
}

bool ShaderValues::AskForTextures() const
{
    bool areThere = true;
    for (auto& entry : _entries)
        if (auto* texture = entry.Image.Get())
            areThere &= texture->AskForPayload();
    return areThere;
}

void ShaderKeywords::Set(int id, bool isOn)
{
    std::erase(_on, id);
    if (isOn)
        _on.push_back(id);
}

bool ShaderKeywords::IsOn(int id) const { return std::ranges::find(_on, id) != _on.end(); }

ShaderValues& GlobalShaderValues()
{
    static auto& values = *new ShaderValues;
    return values;
}

ShaderKeywords& GlobalShaderKeywords()
{
    static auto& keywords = *new ShaderKeywords;
    return keywords;
}

}
