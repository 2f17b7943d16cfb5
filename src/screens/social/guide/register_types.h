#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace App::Client::Meta::Views
{

void RegisterGuideTypes(Lib::Engine::TypeTable& types);

}
