#pragma once

#include "screens/names.h"

namespace App::Client::Meta::States
{
struct CurrencyState;
}

// How many loot points a day brings at most.

namespace App::Client::Meta::Views
{

// "120 / 300"
class LootpointCapView final : public SceneBehaviour
{
public:
    void ApplyState(const States::CurrencyState& state);

    static void Describe(TypeBuilder<LootpointCapView>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }

    Ref<SceneNode> _panel; // shown while there is a cap
    Ref<TextLabel> _text;
    Lib::Engine::Color _currentLootpointsColor;
    Unsubscriber _unsubscriber;
};

struct LootpointCapReachedUserMessage
{
    // A task of the main screen's message queue. The window tells when the next points come.
    static Fiber TryShow();
};

}
