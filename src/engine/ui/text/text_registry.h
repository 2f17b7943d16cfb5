#pragma once

#include "engine/assets/asset.h"
#include "engine/base/color.h"

#include <string>
#include <string_view>

namespace Lib::Engine
{

class Font;
class Sprite;
class TextMaterial;

// Sprites that texts may name: all of one folder.
class SpriteSheet : public Asset
{
public:
    std::string Folder;

    static void Describe(TypeBuilder<SpriteSheet>& type);
};

// Colours for letters, from their top to their bottom.
class TextGradient : public Asset
{
public:
    Color Top = Color::White();
    Color Bottom = Color::White();

    static void Describe(TypeBuilder<TextGradient>& type);
};

// What texts and code may ask for by its asset's name. Of two with one name the first stays, and Add answers false.
struct TextRegistry
{
    static bool Add(Font& font);
    static bool Add(TextMaterial& material);
    static bool Add(SpriteSheet& sheet);
    static bool Add(TextGradient& gradient);

    // none for an unknown name
    static Font* FindFont(std::string_view name);

    // Among the theme's icons, then in the sheets. An unknown name logs one warning.
    static Sprite* FindSprite(std::string_view name);
};

}
