#pragma once

#include "engine/assets/ref.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localization_manager.h"
#include "engine_support/localization/localized_component.h"

#include <optional>
#include <string>

namespace Lib::Localization
{

// Translates the text label on its node. A label with keys in its own text needs no more than this component.
//
// Until a language is chosen the label keeps the text it has.
class LocalizedGlyphweaveComponent : public LocalizedComponent
{
public:
    bool SuppressWarning = false; // don't log missing keys

    // Without values the text is only kept, and shown with the values before at the next refresh.
    void SetLocalizedText(std::string text, std::optional<NamedParameters> values = NamedParameters());
    void SetLocalizedKey(const std::string& key);

    void UpdateContent() override;
    void UpdateText(std::string_view text);

    // none when the node has no label
    const Engine::Ref<Engine::TextLabel>& TextComponent();

    static void Describe(Engine::TypeBuilder<LocalizedGlyphweaveComponent>& type);

private:
    void OnCreated() override;
    void OnStarted() override;

    Engine::Ref<Engine::TextLabel> _textComponent;
    NamedParameters _textArgs;
};

}
