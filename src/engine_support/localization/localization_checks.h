#pragma once

namespace Lib::Localization
{

// Adds to the content step: every language has each {{key}} that a component names, and a label with one is translated.
void AddLocalizationChecks();

}
