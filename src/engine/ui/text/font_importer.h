#pragma once

#include <string>

namespace Lib::Engine
{

// A .font file names one of the system's fonts and the package that brings it:
//
//   { "Package": "fonts-lato", "File": "lato/Lato-Black.ttf", "IsBold": true }
//
// The build gets the font as the asset's payload, and the package's licence beside it.
void RegisterFontImporter();

// The bytes of a file in the system's font folder. A missing one is a FileNotFoundError.
std::string ReadSystemFont(const std::string& file);

}
