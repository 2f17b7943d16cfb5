#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace App::Client::Battle::Views
{

void RegisterDeploymentTypes(Lib::Engine::TypeTable& types);

}
