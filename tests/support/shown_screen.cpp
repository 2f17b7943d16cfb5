/*
 * Puts screens on show outside the game's usual flow: it loads assets at once, copies a blueprint
 * into the scene and can strip it of the game's own components. ShowBackdrop builds on ShowScreen,
 * and SpeakLanguage sets up localization by itself.
 */
#include "tests/support/shown_screen.h"

#include "engine/assets/catalogue.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas/canvas.h"
#include "engine_support/localization/localization_manager.h"

namespace Lib::Engine
{

namespace
{

constexpr int underAll = -1000;

template <class T>
T& LoadForGood(const std::string& address)
{
    // Blocks until the load has ended, so callers get a usable object or an InvalidOperationError,
    // never null.
    auto load = Catalogue::Load<T>(address);
    load.WaitForCompletion();
    if (!load.Result())
        throw InvalidOperationError(address + " cannot be loaded");
    return *load.Result();
}

void RemoveGameComponents(SceneNode& root)
{
    // Collected first and destroyed afterwards, so that the tree does not change while it is
    // searched.
    std::vector<Component*> components;
    root.FindComponentsBelow(components, true);
    for (auto* component : components)
    {
        auto& name = component->Whole().Class->FullName;
        if (!name.starts_with("Lib.Engine.") && !name.starts_with("Lib.Localization."))
            DestroyNow(*component);
    }
}

}

void SpeakLanguage(std::string_view name)
{
    auto& localization = Localization::LocalizationManager::Instance();
    localization.SetConfig(LoadForGood<Localization::LocalizationConfig>("LocalizationConfig"));
    // Names are compared with the formatted enum value, and the first match ends the search. The
    // configuration stays set even if none matches.
    for (auto* language : localization.Config().LanguagesSettings)
        if (Format("{0}", language->Language) == name)
            return localization.SetCurrentLanguageConfig(language);
    throw ArgumentError(Format("the game speaks no {0}", name));
}

SceneNode& ShowBackdrop()
{
    auto& root = ShowScreen(LoadForGood<SceneNode>("Kit/Backdrop")).Root();
    root.FindComponent<Canvas>()->SortingOrder = underAll;
    return root;
}

SceneNode& ShowScreen(const SceneNode& blueprint, ScreenComponents running)
{
    // off, so that nothing is created before the copy is as it shall be
    auto& holder = MakeNode("Canvas");
    holder.SetActive(false);
    const bool hasOwnCanvas = bool(blueprint.FindComponent<Canvas>());
    if (!hasOwnCanvas)
        holder.AddComponent<Canvas>();

    auto& screen = Instantiate(blueprint, &holder);
    // Has to come before the holder is switched on, or the game's components would be created
    // first.
    if (running == ScreenComponents::OfTheEngine)
        RemoveGameComponents(screen);
    holder.SetActive(true);
    // The copy may come from a blueprint that is switched off itself, and the holder alone would
    // not show it.
    screen.SetActive(true);
    return screen;
}

}
