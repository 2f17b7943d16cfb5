#pragma once

#include "engine_support/localization/localized_glyphweave_component.h"

// How screens put texts on labels. A label without a localized component beside it stays as it is.

namespace Lib::Localization
{

// none when the component's node has no such component
Engine::Ref<LocalizedGlyphweaveComponent> TryGetLocalizedTextComponent(const Engine::Component& component);

// as the function of the component
void SetLocalizedText(const Engine::TextLabel& label, std::string text,
                      std::optional<NamedParameters> values = NamedParameters());
void SetLocalizedKey(const Engine::TextLabel& label, const std::string& key);

// An empty key switches the label's node off, any other one on.
void SetLocalizedKeyOrDisableGo(const Engine::TextLabel& label, std::string key);
void SetLocalizedKeyOrDisableGo(LocalizedGlyphweaveComponent& component, std::string key);

}
