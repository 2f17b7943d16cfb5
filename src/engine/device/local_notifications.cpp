#include "engine/device/local_notifications.h"

namespace Lib::Engine
{

std::shared_ptr<ILocalNotifications>& ILocalNotifications::Current()
{
    static std::shared_ptr<ILocalNotifications> service;
    return service;
}

}
