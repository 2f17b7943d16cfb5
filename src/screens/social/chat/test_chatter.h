#pragma once

#include "engine/base/disposable.h"
#include "screens/names.h"

#include <vector>

namespace App::Client::Meta::Views::Chat
{

// For developers: says something in the chat every second, while the preference EnableTestChatter is on.
class TestChatter final : public SceneBehaviour
{
public:
    // none when it has no texts
    std::optional<std::string> GetRandomMessage();

    static void Describe(TypeBuilder<TestChatter>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _disposables.Clear(); }
    void Chat();

    bool _randomOrder = false;
    std::int32_t _messageMinLength = -1; // characters; both must be positive to cut texts
    std::int32_t _messageMaxLength = -1; // exclusive
    std::vector<std::string> _chatterTexts{
        "Lorem ipsum dolor sit amet, consectetur adipiscing elit,\nsed do eiusmod tempor incididunt ut labore\n"
        "et dolore magna aliqua.",
        "Test2",
        "Another test",
    };
    std::uint32_t _counter = 0;
    Lib::Engine::CompositeDisposable _disposables;
};

}
