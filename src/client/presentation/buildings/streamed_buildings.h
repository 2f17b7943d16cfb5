#pragma once

#include "battle/match/visibility/building_view.h"

namespace App::Client::Battle::Views::Buildings
{

// Tells the buildings of the map's scene where their streamed parts are. The scene itself knows nothing of them, since
// servers load it too.
class StreamedBuildings final : public Lib::Engine::SceneBehaviour
{
public:
    struct Parts
    {
        std::vector<StreamingObjectLink> RoofLinks;
        std::vector<StreamingObjectLink> InteriorLinks;
        std::vector<StreamingObjectLink> DoorLinks;

        static void Describe(Lib::Engine::TypeBuilder<Parts>& type);
    };

    // by the buildings' numbers, which begin with 1
    std::vector<Parts> Buildings;

    static void Describe(Lib::Engine::TypeBuilder<StreamedBuildings>& type);

private:
    void OnStarted() override;
};

}
