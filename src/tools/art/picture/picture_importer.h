#pragma once

#include "tools/art/picture/picture_text.h"

namespace Lib::Art
{

// A .picture file gives a sprite or a video clip, which the content step draws.
void RegisterPictureImporter();

void GivePicture(Engine::SourceFile& source, const std::string& address, const PictureText& text);

}
