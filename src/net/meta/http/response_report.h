#pragma once

#include "engine/net/http_call.h"

#include <string>
#include <string_view>

namespace Lib::Net::Http
{

// A body with its tokens masked, and whatever else logs somebody in.
std::string WithoutSecrets(const std::string& body);

// An address with its ids masked: a battle's proves who is a player.
std::string WithoutIds(std::string_view address);

// A request and its answer as developers see them in the log, without secrets.
std::string MakeResponseReport(const Engine::HttpRequest& request, const Engine::HttpResponse& response);

}
