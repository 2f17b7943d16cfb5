#pragma once

#include "local_meta/routes/router.h"

namespace App::LocalMeta
{

class Battles;
class Fleet;
class Friends;
class Queue;
class Sockets;
class Squads;

// Each stands in the file of its name. What they are given must outlive the router's work.
void AddAccountRoutes(Router& router, Services& services, Battles& battles);
void AddEconomyRoutes(Router& router, Services& services);
void AddSocialLinkRoutes(Router& router, Services& services);
void AddFriendRoutes(Router& router, Friends& friends);
void AddQueueRoutes(Router& router, Queue& queue, Battles& battles, Squads& squads);
void AddFleetRoutes(Router& router, Fleet& fleet, Battles& battles);
void AddTestRoutes(Router& router, Services& services, Sockets& sockets, Queue& queue, Squads& squads);

// For fixtures: links the account to that identity with the service that the game offers.
void LinkToSignIn(Services& services, const Account& account, const std::string& identity);

}
