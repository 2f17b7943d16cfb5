#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterDeviceTypes(TypeTable& types);

}
