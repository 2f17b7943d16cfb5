/*
 * Declares the one call that adds the settings window types to a type table.
 */
#pragma once

namespace Lib::Engine
{
class TypeTable;
}

namespace Mechanic::Settings::View
{

void RegisterSettingsMenuTypes(Lib::Engine::TypeTable& types);

}
