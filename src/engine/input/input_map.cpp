/*
 * Holds the one input map that the whole program reads and finds axes and buttons in it by name.
 * Load must come first: it fills the static reference that the lookups share. Until then FindAxis
 * and FindButton throw as they do for an unknown name, while AllButtons gives an empty span.
 */
#include "engine/input/input_map.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/ref.h"
#include "engine/base/error.h"
#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

static Ref<InputMap> current;

// The member pointer chooses the list, so axes and buttons share one search. It goes from front to
// back and compares names exactly; of two entries with the same name the first wins. The result
// refers into the map's own vector, so it holds only while that vector stays as it is.
template <class Entry>
static const Entry& Find(std::vector<Entry> InputMap::* list, std::string_view name, const std::string& kind)
{
    if (auto* map = current.Get())
        for (auto& entry : map->*list)
            if (entry.Name == name)
                return entry;
    throw ArgumentError("The input map has no " + kind + " \"" + std::string(name) + "\".", "name");
}

void InputMap::Load(AssetStore& content) { current = content.Load<InputMap>("Input"); }

const InputAxis& InputMap::FindAxis(std::string_view name) { return Find(&InputMap::Axes, name, "axis"); }
const InputButton& InputMap::FindButton(std::string_view name) { return Find(&InputMap::Buttons, name, "button"); }

std::span<const InputButton> InputMap::AllButtons()
{
    return current ? std::span<const InputButton>(current->Buttons) : std::span<const InputButton>();
}

void InputAxis::Describe(TypeBuilder<InputAxis>& type) { type.Define({FIELD(Name), FIELD(Negative), FIELD(Positive)}); }
void InputButton::Describe(TypeBuilder<InputButton>& type) { type.Define({FIELD(Name), FIELD(Keys)}); }
void InputMap::Describe(TypeBuilder<InputMap>& type) { type.Define<Asset>({FIELD(Axes), FIELD(Buttons)}); }

}
