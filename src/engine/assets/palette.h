#pragma once

#include "engine/assets/asset.h"
#include "engine/base/color.h"
#include "engine/base/ordered_map.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

class AssetStore;

// Colours by name. Those of content/Theme.asset can stand in any colour member of any file: "$gold", or "$gold/40" with
// 40 % of its alpha.
class Palette : public Asset
{
public:
    Map<std::string, Color> Colors;

    // Loads the content's theme, if it has one, and makes it the current palette. To be called before other loads.
    static void LoadTheme(AssetStore& store);

    // none without a theme
    static const Palette* Current();

    // A colour of the current palette as files write it; the "$" may be left out.
    static std::optional<Color> Find(std::string_view text);

    // of the current palette, each with its "$"
    static std::vector<std::string> Names();

    static void Describe(TypeBuilder<Palette>& type);
};

}
