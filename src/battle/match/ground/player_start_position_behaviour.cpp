#include "battle/match/ground/player_start_position_behaviour.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared
{

void Describe(Lib::Engine::EnumBuilder<PlayerStartPositionType>& values)
{
    values.Define({VALUE(Edge), VALUE(Middle), VALUE(Center)});
}

void PlayerStartPositionBehaviour::Set(PlayerStartPositionType type, float radius, std::string name)
{
    _type = type;
    _radius = radius;
    _name = std::move(name);
}

void PlayerStartPositionBehaviour::Describe(Lib::Engine::TypeBuilder<PlayerStartPositionBehaviour>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_type),
        FIELD(_radius),
        FIELD(_name),
    });
}

}
