#include "client/presentation/ground/map_addresses.h"

#include "engine/base/format.h"

namespace App::Client::Battle::Graphics
{

std::string MapAddresses::Of(std::string_view map, std::string_view part)
{
    return Lib::Engine::Format("Levels/{0}/{1}", map, part);
}

}
