#pragma once

#include "engine/base/event_list.h"
#include "engine/scene/scene_behaviour.h"

#include <string>

namespace Lib::Localization
{

// Shows something in the player's language and follows each change of it while it is on.
class LocalizedComponent : public Engine::SceneBehaviour
{
public:
    // a text with keys and parameters, or else a single key
    std::string TextOrigin;
    std::string LocalizationKey;
    bool LocalizeString = false; // show the text, even if there is a key

    virtual void UpdateContent() = 0;

    static void Describe(Engine::TypeBuilder<LocalizedComponent>& type);

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override { UpdateContent(); }
    void OnDestroyed() override { _languageSubscription.Dispose(); }

private:
    void OnLanguageChanged();

    Engine::Subscription _languageSubscription;
};

}
