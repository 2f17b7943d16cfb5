#pragma once

#include "client/battle/hud/hud_names.h"
#include "engine/assets/catalogue.h"

namespace Lib::Engine
{
class Texture;
}

namespace App::Client::Battle::Views
{

// Gives the raw image on its node the picture of the map that is open, and a fitter there its proportions.
class MapImage final : public SceneBehaviour
{
public:
    static void Describe(TypeBuilder<MapImage>& type);

private:
    void OnStarted() override;
    void OnDestroyed() override;

    Lib::Engine::PendingLoad<Lib::Engine::Texture> _load;
};

}
