/*
 * Keeps assets by name, in one map for each type, for texts and code to ask for. Add enters an
 * asset unless its name already leads to one, and FindSprite also loads sprites from folders: the
 * theme's icons first, then the sheets. A sprite once found goes into a map of its own, so the
 * next text that names it needs no search.
 */
#include "engine/ui/text/text_registry.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/content_loads.h"
#include "engine/base/engine_log.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"
#include "engine/ui/theme.h"

#include <set>

namespace Lib::Engine
{

namespace
{

template <class T>
Map<std::string, Ref<T>>& Known()
{
    [[clang::no_destroy]] static Map<std::string, Ref<T>> known;
    return known;
}

template <class T>
T* Find(std::string_view name)
{
    auto* found = Known<T>().Find(name);
    // A name whose reference is empty counts as unknown, so Register may give it to a new asset.
    return found ? found->Get() : nullptr;
}

template <class T>
bool Register(T& asset)
{
    if (Find<T>(asset.Name()))
        return false;
    Known<T>().GetOrAdd(asset.Name()) = &asset;
    return true;
}

Sprite* SpriteIn(const std::string& folder, std::string_view name)
{
    if (folder.empty())
        return nullptr;
    auto& store = Catalogue::Files().Store();
    const auto address = folder + "/" + std::string(name);
    // Looking for the file first keeps an unknown name from reaching Load.
    return store.Files().Find(address) ? store.Load<Sprite>(address) : nullptr;
}

}

bool TextRegistry::Add(Font& font) { return Register(font); }
bool TextRegistry::Add(TextMaterial& material) { return Register(material); }
bool TextRegistry::Add(SpriteSheet& sheet) { return Register(sheet); }
bool TextRegistry::Add(TextGradient& gradient) { return Register(gradient); }

Font* TextRegistry::FindFont(std::string_view name) { return Find<Font>(name); }

Sprite* TextRegistry::FindSprite(std::string_view name)
{
    if (auto* known = Find<Sprite>(name))
        return known;

    auto* sprite = SpriteIn(Theme::Current().Icons, name);
    for (auto& [sheetName, sheet] : Known<SpriteSheet>())
        if (!sprite && sheet)
            sprite = SpriteIn(sheet->Folder, name);

    // Just the warning is remembered: a missing name is searched for again at each call, so a
    // sheet added later can still supply it.
    [[clang::no_destroy]] static std::set<std::string, std::less<>> missed;
    if (sprite)
        Known<Sprite>().GetOrAdd(std::string(name)) = sprite;
    else if (!missed.contains(name))
        EngineLog::Warning("A text names the sprite {0}, which no sheet has.", *missed.emplace(name).first);
    return sprite;
}

void SpriteSheet::Describe(TypeBuilder<SpriteSheet>& type) { type.Define<Asset>({FIELD(Folder)}); }
void TextGradient::Describe(TypeBuilder<TextGradient>& type) { type.Define<Asset>({FIELD(Top), FIELD(Bottom)}); }

}
