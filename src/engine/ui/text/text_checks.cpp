/*
 * Goes through the labels and glyphs of the content and reports names that the theme doesn't know:
 * styles, sprites in captions and signs of the glyph font. CheckTexts gathers the known names, and
 * RequireKnown reports one that isn't among them together with near ones. Without a Theme as the
 * current palette nothing is checked.
 */
#include "engine/ui/text/text_checks.h"

#include "engine/assets/content_checks.h"
#include "engine/base/nearest_names.h"
#include "engine/ui/text/font_face.h"
#include "engine/ui/text/font_importer.h"
#include "engine/ui/text/glyph.h"
#include "engine/ui/text/markup.h"
#include "engine/ui/text_label.h"
#include "engine/ui/theme.h"

#include <algorithm>

namespace Lib::Engine
{

using Names = std::vector<std::string>;

static void RequireKnown(ContentInspection& content, const Component& user, std::string_view member, const char* what,
                         std::string_view name, const Names& known)
{
    if (std::ranges::find(known, name) == known.end())
        content.Report(user, member, what, QuotedWithNearest(name, known));
}

static Names NamesIn(const std::string& folder, const AssetStore& store)
{
    // With the folder "Icons", the file "Icons/Soft" is known as "Soft"; the added slash keeps out
    // a folder "Icons2".
    Names names;
    for (auto& file : store.Files().Files())
        if (file.Address.starts_with(folder + "/"))
            names.push_back(file.Address.substr(folder.size() + 1));
    return names;
}

void CheckTexts(ContentInspection& content)
{
    auto* theme = dynamic_cast<const Theme*>(Palette::Current());
    if (!theme)
        return;

    Names styles;
    for (auto& [name, style] : theme->Styles)
        styles.push_back(name);
    const auto icons = NamesIn(theme->Icons, content.Store());
    content.ForEach<TextLabel>([&](TextLabel& label) {
        RequireKnown(content, label, "style", "a style of the theme", label.Style(), styles);
        // Read is wanted for its calls with sprite names alone. The marked text is thrown away, so
        // no sprite has to be found.
        MarkedText().Read(label.Caption(), {.IsRich = label.IsRich()}, [&](std::string_view name) -> Sprite* {
            // code fills in a parameter
            if (name.find_first_of("{[") == std::string_view::npos)
                RequireKnown(content, label, "text", "a sprite among the icons", name, icons);
            return nullptr;
        });
    });

    // the content step reads no payloads
    Names signs;
    content.ForEach<Glyph>([&](Glyph& glyph) {
        if (glyph.Sign().empty())
            return;
        // Waits for the first glyph with a sign, so content without any doesn't open the font.
        if (signs.empty() && theme->GlyphFont)
            signs = FontFace(ReadSystemFont(theme->GlyphFont->File)).GlyphNames();
        RequireKnown(content, glyph, "glyph", "a glyph of the theme's font", glyph.Sign(), signs);
    });
}

}
