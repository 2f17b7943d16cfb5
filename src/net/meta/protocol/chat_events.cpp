#include "net/meta/protocol/chat_events.h"

#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::WebSocket
{

using namespace Lib::Engine;

std::string ChatMessageEvent::Account::ToString() const
{
    return MetaData ? Format("Id={0}, MetaData={1},{2}", Uuid, MetaData->Name, MetaData->PlayerType)
                    : Format("Id={0}, MetaData=,", Uuid);
}

std::string ChatMessageEvent::ToString() const { return Format("ChatMessage: Text={0}, Sender={1}", Text, Sender); }

void ChatMessageEvent::Account::Describe(TypeBuilder<Account>& type)
{
    type.Define({
        FIELD(Uuid, .Json = "uuid"),
        FIELD(PublicCode, .Json = "public_code"),
        FIELD(MetaData, .Json = "metadata"),
    });
}

void ChatMessageEvent::Describe(TypeBuilder<ChatMessageEvent>& type)
{
    type.Define({
        FIELD(Text, .Json = "text"),
        FIELD(Sender, .Json = "account"),
    });
}

void ChatJoinResponse::Describe(TypeBuilder<ChatJoinResponse>& type)
{
    type.Define({FIELD(LastMessages, .Json = "last_messages")});
}

}
