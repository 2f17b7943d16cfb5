#include "client/battle/hud/controls/key_tag.h"

#include "client/battle/input/pc_input_controller.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/input/input_map.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/text_label.h"

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;

// What is printed on the first of them: "LeftShift" is "Shift", "Digit1" is "1".
static std::string CapOf(const std::vector<Key>& keys)
{
    if (keys.empty())
        return {};
    if (const char print = Device::PrintOn(keys.front()))
        return {print};
    auto name = Format("{0}", keys.front());
    for (std::string_view prefix : {"Digit", "Left", "Right"})
        if (name.starts_with(prefix) && name != prefix)
            return name.substr(prefix.size());
    return name;
}

static std::string WalkingKeys()
{
    const auto& across = InputMap::FindAxis(PcInputController::HORIZONTAL_MOVEMENT_AXIS);
    const auto& along = InputMap::FindAxis(PcInputController::VERTICAL_MOVEMENT_AXIS);
    return Format("{0} {1} {2} {3}", CapOf(along.Positive), CapOf(across.Negative), CapOf(along.Negative),
                  CapOf(across.Positive));
}

Lib::Localization::NamedParameters KeyNames()
{
    Lib::Localization::NamedParameters names{{"[Walk]", WalkingKeys()}};
    for (const auto& button : InputMap::AllButtons())
        names.emplace_back("[" + button.Name + "]", CapOf(button.Keys));
    return names;
}

void KeyTag::OnCreated()
{
    if (Device::IsTouchDevice)
        return Node().SetActive(false);

    if (_showsWalking)
        _label->SetCaption(WalkingKeys());
    else if (!_input.empty())
        ShowKeyOf(_input);
}

void KeyTag::ShowKeyOf(std::string_view input) { _label->SetCaption(CapOf(InputMap::FindButton(input).Keys)); }

void KeyTag::Describe(TypeBuilder<KeyTag>& type)
{
    type.Define<SceneBehaviour>({FIELD(_label, .Required = true), FIELD(_input), FIELD(_showsWalking)});
}

}
