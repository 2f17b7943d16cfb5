#pragma once

namespace Lib::Engine
{

class TypeTable;

void RegisterAssetTypes(TypeTable& types);

}
