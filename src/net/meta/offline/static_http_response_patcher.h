#pragma once

#include "engine/describe/class_info.h"

#include <string>
#include <vector>

namespace Lib::Net::Http::StaticHttpPatchers
{

// Puts one of the developer's preferences, or a time, in the place of a marker in canned answers.
struct StaticHttpResponsePatcher
{
    std::string Marker;
    std::string Replacement;
    std::vector<const Engine::ClassInfo*> PatchedRequests;

    // Leaves the answers to other requests alone. A missing marker is logged.
    std::string Patch(const Engine::ClassInfo& requestType, std::string jsonBody) const;
};

// With the preferences of this moment: flags, class, head, body, legs, league points, size of the squad; and the end of
// the offers.
std::vector<StaticHttpResponsePatcher> MakePatchers();

}
