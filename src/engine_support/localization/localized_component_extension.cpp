#include "engine_support/localization/localized_component_extension.h"

#include "engine/scene/scene_node.h"

#include <utility>

namespace Lib::Localization
{

using namespace Engine;

Ref<LocalizedGlyphweaveComponent> TryGetLocalizedTextComponent(const Component& component)
{
    return component.Node().FindComponent<LocalizedGlyphweaveComponent>();
}

void SetLocalizedText(const TextLabel& label, std::string text, std::optional<NamedParameters> values)
{
    if (auto component = TryGetLocalizedTextComponent(label))
        component->SetLocalizedText(std::move(text), std::move(values));
}

void SetLocalizedKey(const TextLabel& label, const std::string& key)
{
    if (auto component = TryGetLocalizedTextComponent(label))
        component->SetLocalizedKey(key);
}

void SetLocalizedKeyOrDisableGo(const TextLabel& label, std::string key)
{
    if (auto component = TryGetLocalizedTextComponent(label))
        SetLocalizedKeyOrDisableGo(*component, std::move(key));
}

void SetLocalizedKeyOrDisableGo(LocalizedGlyphweaveComponent& component, std::string key)
{
    component.Node().SetActive(!key.empty());
    if (!key.empty())
        component.SetLocalizedKey(key);
}

}
