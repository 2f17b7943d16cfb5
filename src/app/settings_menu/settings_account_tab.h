#pragma once

#include "app/settings_menu/names.h"

namespace Mechanic::Settings::View
{

// Tells which sign-ins the account is linked to, and leads to the linking. Only Google's is on offer.
class SettingsAccountTab final : public SceneBehaviour
{
public:
    // in place of the settings
    void ShowSocialLoginModalView();

    static void Describe(TypeBuilder<SettingsAccountTab>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _listener.Dispose(); }

    Ref<Button> _linkButton; // goes together with its parent
    Ref<TextLabel> _linkState;
    Ref<SceneNode> _fullyLinkedState;
    Ref<TextLabel> _numberOfNotLinkedSocials;
    Ref<SceneNode> _facebookLinked;
    Ref<SceneNode> _googleLinked;
    Ref<SceneNode> _appleLinked;

    Lib::Engine::Subscription _listener;
};

}
