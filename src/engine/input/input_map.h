#pragma once

#include "engine/assets/asset.h"
#include "engine/input/key.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

class AssetStore;

struct InputAxis
{
    std::string Name;
    std::vector<Key> Negative;
    std::vector<Key> Positive;

    static void Describe(TypeBuilder<InputAxis>& type);
};

struct InputButton
{
    std::string Name;
    std::vector<Key> Keys;

    static void Describe(TypeBuilder<InputButton>& type);
};

// Which keys stand for the names that the game asks for.
class InputMap : public Asset
{
public:
    std::vector<InputAxis> Axes;
    std::vector<InputButton> Buttons;

    // The content's file Input counts from now on. Without it no name is known.
    static void Load(AssetStore& content);

    // An unknown name throws an ArgumentError.
    static const InputAxis& FindAxis(std::string_view name);
    static const InputButton& FindButton(std::string_view name);
    static std::span<const InputButton> AllButtons();

    static void Describe(TypeBuilder<InputMap>& type);
};

}
