#pragma once

#include "engine/net/http_call.h"

#include <string>

namespace Lib::Net::Http
{

// A request and its answer as developers see them in the log: without tokens and whatever else logs somebody in.
std::string MakeResponseReport(const Engine::HttpRequest& request, const Engine::HttpResponse& response);

}
