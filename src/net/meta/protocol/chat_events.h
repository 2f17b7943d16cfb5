#pragma once

// What the topic "chat:region:" and a region's name tells.

#include "battle/foundation/model/character_profile.h"
#include "engine/base/guid.h"
#include "engine/describe/forward.h"

#include <optional>
#include <string>
#include <vector>

namespace Api::Protocol::Message::WebSocket
{

struct ChatMessageEvent
{
    struct Account
    {
        Lib::Engine::Guid Uuid;
        std::string PublicCode;
        std::optional<Mechanic::Profile::Model::CharacterProfile> MetaData;

        std::string ToString() const;

        static void Describe(Lib::Engine::TypeBuilder<Account>& type);
    };

    std::string Text;
    Account Sender;
    bool IsHistory = false; // not from the server: the client marks those that came with the join

    std::string ToString() const;

    static void Describe(Lib::Engine::TypeBuilder<ChatMessageEvent>& type);
};

// The same for those who also want the messages from before they listened.
struct ChatMessageEventWithHistory
{
    ChatMessageEvent Event;
};

struct ChatJoinResponse
{
    std::vector<ChatMessageEvent> LastMessages;

    static void Describe(Lib::Engine::TypeBuilder<ChatJoinResponse>& type);
};

}
