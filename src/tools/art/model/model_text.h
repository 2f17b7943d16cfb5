#pragma once

#include "tools/art/model/part.h"
#include "tools/art/picture/picture_text.h"

namespace Lib::Engine
{
class SourceFile;
}

namespace Lib::Art
{

// One variant of a .model file, with all that it uses. docs/art.md has the language.
struct ModelText
{
    // What gets a blueprint.
    struct Detail
    {
        std::string Suffix; // of the address
        int Budget;

        bool IsMissedBy(int triangles) const { return triangles * 10 > Budget * 11; }
    };

    // the finest last
    std::vector<Detail> Details() const;

    std::string Variant; // empty when the text has none
    Model Frame;         // its nodes, and one mesh for each that has parts
    std::vector<Part> Parts;
    bool IsGrounded = false;

    TextPlace BudgetPlace;
    int BattleBudget = 500;
    int MenuBudget = 0; // none: it has no detail for menus

    std::optional<PictureText> Icon; // it shows nothing yet

    TextPlace FilePlace;
    std::string File; // the path of a glTF file that replaces parts and bones
};

// Faults go to the source.
std::vector<ModelText> ReadModelText(Engine::SourceFile& source);

}
