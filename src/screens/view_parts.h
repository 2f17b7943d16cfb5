#pragma once

#include "engine/scene/scene_node.h"
#include "screens/names.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Lib::Engine
{
class Graphic;
}

// Small steps of drawing a view. Each does nothing for a part that the view's file has left out.

namespace App::Client::Meta::Views
{

// what stands in a text and what is shown in its place: {"[COUNT]", "5"}
using TextParameters = std::vector<std::pair<std::string, std::string>>;

void ShowPart(const Ref<SceneNode>& node, bool isShown);

template <std::derived_from<Lib::Engine::Component> T>
void ShowPart(const Ref<T>& part, bool isShown)
{
    if (part)
        part->Node().SetActive(isShown);
}

// a text as it is; the translation of a key, or nothing for an empty one; a text with keys in double braces
void WriteValue(const Ref<TextLabel>& label, std::string_view text);
void WriteNumber(const Ref<TextLabel>& label, std::int64_t number);
void WriteKey(const Ref<TextLabel>& label, const std::string& key);
void WriteText(const Ref<TextLabel>& label, std::string text, TextParameters parameters = {});

void SetOpacity(Lib::Engine::Graphic& graphic, float alpha);

// the key's text in the player's language; it stays as it is when that changes
std::string Translated(std::string_view key, const TextParameters& parameters = {});

// "{{key}}"
std::string Wrapped(std::string_view key);

}
