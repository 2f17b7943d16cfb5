#pragma once

#include "engine/assets/content_checks.h"

#include <string>
#include <string_view>

namespace Lib::Localization
{

class LocalizationConfig;

// Adds to the content step: every language has each text that a component or an asset names, in all its forms and with
// the placeholders of the default language, and a label with a {{key}} is translated.
void AddLocalizationChecks();

// Reports each {{key}} in a text that a language lacks: one fault, however many languages lack it.
void CheckKeysIn(const std::string& text, Engine::ContentInspection& content, const Engine::Object& owner,
                 std::string_view member, const LocalizationConfig& languages);

}
