#pragma once

#include "engine/scene/scene_behaviour.h"

#include <cstdint>
#include <string>

namespace Mechanic::Battle::Impl::Shared
{

// the ring of the map
enum class PlayerStartPositionType : std::int32_t
{
    Edge = 0,
    Middle = 1,
    Center = 2,
};
void Describe(Lib::Engine::EnumBuilder<PlayerStartPositionType>& values);

// Marks a circle in which fighters may enter the battle.
class PlayerStartPositionBehaviour final : public Lib::Engine::SceneBehaviour
{
public:
    PlayerStartPositionType GetPositionType() const { return _type; }
    float GetRadius() const { return _radius; }
    // for players; may be empty
    const std::string& GetName() const { return _name; }

    void Set(PlayerStartPositionType type, float radius, std::string name);

    static void Describe(Lib::Engine::TypeBuilder<PlayerStartPositionBehaviour>& type);

private:
    PlayerStartPositionType _type = PlayerStartPositionType::Edge;
    float _radius = 4;
    std::string _name;
};

}
