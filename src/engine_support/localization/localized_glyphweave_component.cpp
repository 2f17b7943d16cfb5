#include "engine_support/localization/localized_glyphweave_component.h"

#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"

#include <utility>

namespace Lib::Localization
{

using namespace Engine;

const Ref<TextLabel>& LocalizedGlyphweaveComponent::TextComponent()
{
    if (!_textComponent)
        _textComponent = Node().FindComponent<TextLabel>();
    return _textComponent;
}

void LocalizedGlyphweaveComponent::OnCreated()
{
    LocalizedComponent::OnCreated();
    TextComponent();
    LocalizationKey.reserve(64); // for any other, since pooled texts say something else each time
}

void LocalizedGlyphweaveComponent::OnStarted()
{
    if (Trim(TextOrigin).empty() && TextComponent())
        TextOrigin = TextComponent()->Caption();
    LocalizedComponent::OnStarted();
}

void LocalizedGlyphweaveComponent::UpdateContent()
{
    auto& manager = LocalizationManager::Instance();
    if (!manager.CurrentLanguageConfig())
        return;
    if (TextComponent())
        TextComponent()->SetRightToLeft(manager.CurrentLanguage() == SystemLanguage::Arabic);

    bool showsText = LocalizeString || Trim(LocalizationKey).empty();
    UpdateText(showsText ? manager.LocalizeTextWithParams(TextOrigin, !SuppressWarning, _textArgs)
                         : manager.LocalizeKey(LocalizationKey, {}, !SuppressWarning));
}

void LocalizedGlyphweaveComponent::UpdateText(std::string_view text)
{
    if (TextComponent())
        TextComponent()->SetCaption(text);
}

void LocalizedGlyphweaveComponent::SetLocalizedText(std::string text, std::optional<NamedParameters> values)
{
    TextOrigin = std::move(text);
    LocalizeString = true;
    if (!values)
        return;
    _textArgs = std::move(*values);
    UpdateContent();
}

void LocalizedGlyphweaveComponent::SetLocalizedKey(const std::string& key)
{
    LocalizationKey = key;
    LocalizeString = false;

    auto& manager = LocalizationManager::Instance();
    auto* language = manager.CurrentLanguageConfig();
    if (!language)
        return;

    // straight from the table, which allocates nothing
    if (auto* text = language->FindTranslation(key); text && !text->empty())
        UpdateText(*text);
    else
        UpdateText(manager.LocalizeKey(key, {}, !SuppressWarning));
}

void LocalizedGlyphweaveComponent::Describe(TypeBuilder<LocalizedGlyphweaveComponent>& type)
{
    type.Define<LocalizedComponent>({FIELD(SuppressWarning)});
    type.Needs<TextLabel>();
}

}
