#pragma once

#include "engine/assets/content_checks.h"
#include "engine_support/scene/ab_parsing.h"

#include <string>
#include <string_view>

namespace Mechanic
{

// "Preloaded/Potion:Drink" for "Preloaded/Potion#A:Drink#A"
inline std::string WithoutFlags(std::string_view reference)
{
    using Lib::Engine::ABParsing;
    const auto colon = reference.find(':');
    std::string path(ABParsing::Parse(reference.substr(0, colon)).Path);
    if (colon != std::string_view::npos)
        path.append(ABParsing::Parse(reference.substr(colon)).Path);
    return path;
}

// Visits all that a reference to the config can read as: itself and its A/B variants.
template <class T, class Visit>
void ForEachVariant(Lib::Engine::ContentInspection& content, const T& config, Visit visit)
{
    auto& store = content.Store();
    content.ForEach<T>([&, path = store.ReferenceTo(config)](T& variant) {
        if (&variant == &config || WithoutFlags(store.ReferenceTo(variant)) == path)
            visit(variant);
    });
}

}
