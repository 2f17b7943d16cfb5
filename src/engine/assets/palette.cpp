/*
 * Holds the theme's palette and turns names such as "$gold/40" into colours. LoadTheme sets the
 * current palette, which Find and Names then read; without one, they answer nothing.
 */
#include "engine/assets/palette.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/ref.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

static constinit Ref<Palette> current;

static std::string_view NameIn(std::string_view text)
{
    // Drops the "$" and what follows the slash: "$gold/40" and "gold" both give "gold".
    text.remove_prefix(text.starts_with('$') ? 1 : 0);
    return text.substr(0, text.find('/'));
}

void Palette::LoadTheme(AssetStore& store)
{
    constexpr auto address = "Theme";

    // It is current before it is read: the colours come first, and the rest of the file names them.
    store.Request(address);
    auto* file = store.Find(address);
    // A theme whose main object is of another class counts as none.
    current = file ? dynamic_cast<Palette*>(file->MainObject()) : nullptr;
    store.Load(address);
}

const Palette* Palette::Current() { return current.Get(); }

std::optional<Color> Palette::Find(std::string_view text)
{
    auto* color = current ? current->Colors.Find(NameIn(text)) : nullptr;
    if (!color)
        return {};
    const auto slash = text.find('/');
    if (slash == std::string_view::npos)
        return *color;

    const auto percent = TryParseInt<int>(text.substr(slash + 1));
    // A percentage that is no number or lies outside 0 to 100 makes the whole text no colour.
    if (!percent || *percent < 0 || *percent > 100)
        return {};
    // The percentage scales the colour's own alpha: 0.5 with "/40" gives 0.2.
    return Color{color->R, color->G, color->B, color->A * static_cast<float>(*percent) / 100};
}

std::vector<std::string> Palette::Names()
{
    std::vector<std::string> names;
    if (current)
        for (auto& [name, color] : current->Colors)
            names.push_back("$" + name);
    return names;
}

void Palette::Describe(TypeBuilder<Palette>& type) { type.Define<Asset>({FIELD(Colors)}); }

}
