/*
 * Sends a chat message on each tick of a one-second ticker, from enabling until disabling, if the
 * developer preference was on when the component was enabled. The text comes from the list, in
 * turn or at random, and may be cut to a random length.
 */
#include "screens/social/chat/test_chatter.h"

#include "config/app_settings/developer_preferences.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/streams/timers.h"
#include "meta/chat/chat_manager.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views::Chat
{

using namespace Lib::Engine;

void TestChatter::OnEnabled()
{
    if (Settings::DeveloperPreferences::EnableTestChatter)
        _disposables.Add(Ticker(1).Subscribe(Delegate<void()>(this, &TestChatter::Chat)));
}

void TestChatter::Chat()
{
    if (auto message = GetRandomMessage())
        PublishMessage<Mechanic::Chat::ChatSendCommand>({std::move(*message)});
}

std::optional<std::string> TestChatter::GetRandomMessage()
{
    if (_chatterTexts.empty())
        return std::nullopt;

    const auto count = static_cast<std::int32_t>(_chatterTexts.size());
    // In turn, the counter wraps by the remainder: with three texts, counts 0, 1, 2, 3 pick 0, 1,
    // 2, 0.
    auto& text = _chatterTexts[_randomOrder ? Random::Int(0, count) : _counter++ % count];
    if (_messageMinLength <= 0 || _messageMaxLength <= 0)
        return text;
    // Cuts by characters, not UTF-8 bytes. Limits 3 and 6 keep 3 to 5 characters; a shorter text
    // stays whole.
    return ToUtf8(ToCharacters(text).substr(0, Random::Int(_messageMinLength, _messageMaxLength)));
}

void TestChatter::Describe(TypeBuilder<TestChatter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_randomOrder), FIELD(_messageMinLength), FIELD(_messageMaxLength),
                                 FIELD(_chatterTexts), FIELD(_counter)});
}

}
