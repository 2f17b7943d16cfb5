#pragma once

#include <string>

namespace Lib::Engine
{

class AssetStore;

}

namespace Lib::Localization
{

class LanguageConfig;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What authors choose from, one choice a line: hints of crates with their texts, their keys, grades and kinds of
// events; classes, leagues and stats.
std::string ListAuthorsChoices(const Lib::Localization::LanguageConfig& english, Lib::Engine::AssetStore& content);

}
