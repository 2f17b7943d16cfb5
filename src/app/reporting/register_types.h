#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace App::Reporting
{

void RegisterReportingTypes(Lib::Engine::TypeTable& types);

}
