#include "client/battle/hud/deployment/register_types.h"

#include "client/battle/hud/deployment/deploy_view.h"
#include "client/battle/hud/deployment/start_position_views.h"
#include "client/battle/hud/widgets/map_image.h"
#include "engine/describe/type_builder.h"

namespace App::Client::Battle::Views
{

void RegisterDeploymentTypes(Lib::Engine::TypeTable& types)
{
    types.Add<InitializableRef<DeploySettings>>();
    types.Add<InitializableRef<DeploySeat>>();
    types.Add<InitializableRef<DeploySeats>>();
    types.Add<Lib::Engine::UI::Collections::FixedElementListView<DeploySeat>>();

    types.Add<TeammateDeployStateView>();
    types.Add<DeployTeammateFixedListView>();
    types.Add<UndeployedTeammatesView>();
    types.Add<StartPositionView>();
    types.Add<StartPositionsListView>();
    types.Add<MapImage>();
    types.Add<DeployMapView>();
    types.Add<DeployView>();
}

}
