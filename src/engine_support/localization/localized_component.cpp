#include "engine_support/localization/localized_component.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/guard.h"
#include "engine_support/localization/localization_manager.h"

namespace Lib::Localization
{

// For good: a pooled text is switched on again and again.
void LocalizedComponent::OnCreated()
{
    _languageSubscription =
        LocalizationManager::Instance().CurrentLanguageChanged.Add({this, &LocalizedComponent::OnLanguageChanged});
}

void LocalizedComponent::OnEnabled()
{
    // the language may have changed while it was off
    if (HasStarted())
        UpdateContent();
}

void LocalizedComponent::OnLanguageChanged()
{
    // Until the start the text to translate may still stand where the translation goes.
    if (IsOn() && HasStarted())
        Engine::Guard(this, [&] { UpdateContent(); });
}

void LocalizedComponent::Describe(Engine::TypeBuilder<LocalizedComponent>& type)
{
    type.Define<Engine::SceneBehaviour>({FIELD(TextOrigin), FIELD(LocalizationKey), FIELD(LocalizeString)});
}

}
