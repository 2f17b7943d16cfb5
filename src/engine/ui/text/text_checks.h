#pragma once

namespace Lib::Engine
{

class ContentInspection;

// Refuses the styles, glyphs and sprites in texts that the theme doesn't have.
void CheckTexts(ContentInspection& content);

}
