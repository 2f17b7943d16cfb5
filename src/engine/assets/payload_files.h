#pragma once

#include "engine/assets/content_folder.h"

#include <memory>
#include <string>
#include <string_view>

// Payloads lie in the build beside the texts of their assets, compressed and with a checksum.

namespace Lib::Engine
{

// "Battle/Ground/Grass.payload"; with a part, for files of several assets, "Wear/Hood.Mesh.payload".
std::string PayloadPath(std::string_view address, std::string_view part = {});

// To the bytes of a payload's file, and back. A damaged file is a FormatError.
std::string PackPayload(std::string_view bytes);
std::string UnpackPayload(std::string_view file);

// Where payloads are read from. Whoever starts content sets it; the one before is answered. Any thread.
std::shared_ptr<const IContentFolder> SetPayloadFolder(std::shared_ptr<const IContentFolder> folder);

// What the bake wrote. A missing file is a FileNotFoundError, a damaged one a FormatError. Any thread.
std::string ReadPayload(const std::string& path);

}
