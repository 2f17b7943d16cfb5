#pragma once

#include <string>

namespace Lib::Localization
{

class LanguageConfig;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// What authors choose from, one choice a line: hints of crates with their texts, their keys, grades and kinds of
// events.
std::string ListAuthorsChoices(const Lib::Localization::LanguageConfig& english);

}
