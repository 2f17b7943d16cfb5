#include "screens/view_parts.h"

#include "engine/ui/text_label.h"
#include "engine_support/localization/localization_manager.h"
#include "engine_support/localization/localized_component_extension.h"

namespace App::Client::Meta::Views
{

void ShowPart(const Ref<SceneNode>& node, bool isShown)
{
    if (node)
        node->SetActive(isShown);
}

void WriteValue(const Ref<TextLabel>& label, std::string_view text)
{
    if (label)
        label->SetCaption(text);
}

void WriteNumber(const Ref<TextLabel>& label, std::int64_t number) { WriteValue(label, std::to_string(number)); }

void WriteKey(const Ref<TextLabel>& label, const std::string& key)
{
    WriteText(label, key.empty() ? "" : Wrapped(key));
}

void WriteText(const Ref<TextLabel>& label, std::string text, TextParameters parameters)
{
    if (label)
        Lib::Localization::SetLocalizedText(*label, std::move(text), std::move(parameters));
}

void SetOpacity(Lib::Engine::Graphic& graphic, float alpha)
{
    auto color = graphic.GetColor();
    color.A = alpha;
    graphic.SetColor(color);
}

std::string Translated(std::string_view key, const TextParameters& parameters)
{
    return Lib::Localization::LocalizationManager::Instance().LocalizeTextWithParams(Wrapped(key), false, parameters);
}

std::string Wrapped(std::string_view key) { return "{{" + std::string(key) + "}}"; }

}
