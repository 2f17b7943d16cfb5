#pragma once

#include "engine/assets/asset.h"

#include <string>
#include <vector>

namespace Lib::Engine::Resources
{

// The servers that content can be downloaded from. Each player keeps to one of them.
class CustomLodestoresConfig : public Asset
{
public:
    std::vector<std::string> Urls;

    // the program's one; none, with an error entry, when it is missing
    static const CustomLodestoresConfig* Instance();

    // The stored choice; a new one by chance when it is no longer offered. Empty, with an error entry, without urls.
    std::string ActiveAddress() const;

    static void Describe(TypeBuilder<CustomLodestoresConfig>& type);
};

}
