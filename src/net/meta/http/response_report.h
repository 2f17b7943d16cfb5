#pragma once

#include "engine/net/http_call.h"

#include <string>

namespace Lib::Net::Http
{

// A body with its tokens masked, and whatever else logs somebody in.
std::string WithoutSecrets(const std::string& body);

// A request and its answer as developers see them in the log, without secrets.
std::string MakeResponseReport(const Engine::HttpRequest& request, const Engine::HttpResponse& response);

}
