#pragma once

#include "client/battle/hud/hud_names.h"
#include "engine_support/localization/localization_manager.h"

namespace App::Client::Battle::Views
{

// How texts name the keys: "[Weapon]" stands for "Space", "[Walk]" for "W A S D".
Lib::Localization::NamedParameters KeyNames();

// Tells which key works a control. A touch screen shows none.
class KeyTag final : public SceneBehaviour
{
public:
    // a button of the input map
    void ShowKeyOf(std::string_view input);

    static void Describe(TypeBuilder<KeyTag>& type);

private:
    void OnCreated() override;

    Ref<TextLabel> _label;
    std::string _input;
    bool _showsWalking = false;
};

}
