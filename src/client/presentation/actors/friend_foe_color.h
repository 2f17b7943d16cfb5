#pragma once

#include "engine/base/color.h"
#include "engine/scene/scene_behaviour.h"

#include <string>

namespace Lib::Engine
{

class Renderer;

}

namespace Mechanic::Battle::Impl::Client
{

// The base of what has one colour for friends and another for foes.
class AFriendFoeColorComponent : public Lib::Engine::SceneBehaviour
{
public:
    enum class Relationship : std::int32_t
    {
        None = -1,
        Neutral = 0,
        Friend = 1,
        Foe = 2,
    };

    Lib::Engine::Ref<Lib::Engine::Renderer> Renderer() const { return _renderer; }

    // Any but the three is an OutOfRangeError.
    Lib::Engine::Color GetColorByRelationship(Relationship relationship) const;

    static void Describe(Lib::Engine::TypeBuilder<AFriendFoeColorComponent>& type);

private:
    Lib::Engine::Ref<Lib::Engine::Renderer> _renderer;
    Lib::Engine::Color _neutralColor;
    Lib::Engine::Color _friendColor;
    Lib::Engine::Color _foeColor;
};

// Writes the colour into its renderer's own material.
class FriendFoeColorProxy final : public AFriendFoeColorComponent
{
public:
    void Init(Relationship relationship);
    void SetColor(const Lib::Engine::Color& color);

    static void Describe(Lib::Engine::TypeBuilder<FriendFoeColorProxy>& type);

private:
    std::string _colorName = "_EmissionColor";
    Relationship _currentRelationship = Relationship::None;
};

}
