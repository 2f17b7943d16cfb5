#include "net/meta/login/token_data.h"

#include "engine/describe/type_builder.h"

namespace Lib::Net::Http
{

void TokenData::Describe(Engine::TypeBuilder<TokenData>& type)
{
    type.Define<UserStamps>({
        FIELD(Token),
        FIELD(SocketToken),
        FIELD(UserId),
        FIELD(ValidUntil),
        FIELD(AuthState),
    });
}

}
