/*
 * Gives code the project's layers as constants that hold names instead of numbers. LayerHolder
 * lists the names once and builds layers and masks from them; converting one of these to an
 * integer does the lookup, at the place of use. A layer and its mask are different numbers, and
 * both convert without a cast, so a caller must pick the right one.
 */
#pragma once

#include "engine/scene/layers.h"

#include <cstdint>
#include <string_view>

namespace Lib::Engine
{

// A layer of the project. Its number is looked up at each use: a constant filled before the project's settings are
// read would stay -1 for ever.
struct NamedLayer
{
    // A view, so the characters must outlive the layer; the constants below point at literals,
    // which last for the whole run.
    std::string_view Name;

    // 0 to 31, or -1 when the project lacks the layer
    operator int() const { return LayerNumber(Name); }
};

// One bit per layer; missing ones add none.
struct NamedLayerMask
{
    // Room for three names. A fourth needs a larger array and a further entry in the conversion
    // below, or the mask would lack it.
    std::string_view Names[3];

    // A missing layer drops out of the mask by itself, whereas code that shifts by a NamedLayer
    // must rule out -1 first.
    operator std::uint32_t() const { return LayerMask({Names[0], Names[1], Names[2]}); }
};

// The layers by the names that the project gives them.
struct LayerHolder
{
    static constexpr std::string_view DEFAULT_LAYER_NAME = "Default";
    // Invisible, PostProcessing and Doors have a name here but no NamedLayer below; code that
    // needs their number looks it up by name.
    static constexpr std::string_view INVISIBLE_LAYER_NAME = "Invisible";
    static constexpr std::string_view STATIC_OBSTACLES_LAYER_NAME = "Static Obstacles";
    static constexpr std::string_view POST_PROCESSING_LAYER_NAME = "PostProcessing";
    static constexpr std::string_view DITHER_OCCLUDERS_LAYER_NAME = "DitherOccluders";
    static constexpr std::string_view DOORS_LAYER_NAME = "Doors";
    static constexpr std::string_view SHOT_THROUGH_STATIC_OBSTACLES_LAYER_NAME = "Shot Through Static Obstacles";
    static constexpr std::string_view SEE_THROUGH_STATIC_OBSTACLES_LAYER_NAME = "See Through Static Obstacles";
    // This is the name, in spite of the missing suffix; the layer is BLOOMED_OBJECTS_LAYER.
    static constexpr std::string_view BLOOMED_OBJECTS = "BloomedObjects";
    static constexpr std::string_view FORCE_FIELDS_LAYER_NAME = "Force Fields";
    static constexpr std::string_view CLIENT_PLAYERS_LAYER_NAME = "ClientPlayers";
    static constexpr std::string_view SERVER_CHARACTERS_LAYER_NAME = "ServerCharacters";
    static constexpr std::string_view BUSHES_LAYER_NAME = "Bushes";
    static constexpr std::string_view BUILDINGS_ROOF_LAYER_NAME = "BuildingsRoof";
    // The text must match the project's layer letter by letter. Respelling it here alone would
    // turn the layer into -1 and drop it from the mask below.
    static constexpr std::string_view BUILDINGS_INSIDES_LAYER_NAME = "BuidingsInsides"; // as content spells it
    // A layer apart from Invisible: the two names are looked up separately.
    static constexpr std::string_view NOT_VISIBLE_LAYER_NAME = "NotVisible";

    static constexpr NamedLayer DEFAULT_LAYER{DEFAULT_LAYER_NAME};
    static constexpr NamedLayer STATIC_OBSTACLES_LAYER{STATIC_OBSTACLES_LAYER_NAME};
    static constexpr NamedLayer SHOT_THROUGH_STATIC_OBSTACLES_LAYER{SHOT_THROUGH_STATIC_OBSTACLES_LAYER_NAME};
    static constexpr NamedLayer SEE_THROUGH_STATIC_OBSTACLES_LAYER{SEE_THROUGH_STATIC_OBSTACLES_LAYER_NAME};
    static constexpr NamedLayer DITHER_OCCLUDERS_LAYER{DITHER_OCCLUDERS_LAYER_NAME};
    static constexpr NamedLayer BLOOMED_OBJECTS_LAYER{BLOOMED_OBJECTS};
    static constexpr NamedLayer FORCE_FIELDS_LAYER{FORCE_FIELDS_LAYER_NAME};
    static constexpr NamedLayer CLIENT_PLAYERS_LAYER{CLIENT_PLAYERS_LAYER_NAME};
    static constexpr NamedLayer SERVER_CHARACTERS_LAYER{SERVER_CHARACTERS_LAYER_NAME};
    static constexpr NamedLayer BUSHES_LAYER{BUSHES_LAYER_NAME};
    static constexpr NamedLayer BUILDINGS_ROOF_LAYER{BUILDINGS_ROOF_LAYER_NAME};
    static constexpr NamedLayer BUILDINGS_INSIDES_LAYER{BUILDINGS_INSIDES_LAYER_NAME};
    static constexpr NamedLayer NOT_VISIBLE_LAYER{NOT_VISIBLE_LAYER_NAME};

    // With the layer at number 0, DEFAULT_LAYER converts to 0 and this mask to 1.
    static constexpr NamedLayerMask DEFAULT_LAYER_MASK{{DEFAULT_LAYER_NAME}};
    static constexpr NamedLayerMask CLIENT_PLAYERS_LAYER_MASK{{CLIENT_PLAYERS_LAYER_NAME}};
    static constexpr NamedLayerMask BUSHES_LAYER_MASK{{BUSHES_LAYER_NAME}};
    // If the three layers had the numbers 8, 9 and 10, this would give 256 + 512 + 1024 = 1792.
    static constexpr NamedLayerMask BUSHES_BUILDINGS_ROOF_AND_INSIDES_LAYER_MASK{
        {BUSHES_LAYER_NAME, BUILDINGS_ROOF_LAYER_NAME, BUILDINGS_INSIDES_LAYER_NAME}};
};

}
