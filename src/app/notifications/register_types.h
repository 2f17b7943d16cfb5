/*
 * Declares the function that enters the notification types in a table.
 */
#pragma once

namespace Lib::Engine
{

class TypeTable;

}

namespace App::Notifications
{

void RegisterNotificationTypes(Lib::Engine::TypeTable& types);

}
