/*
 * Gives the JSON names of an answer's error members, and throws the errors that the typed
 * accessors in the header ask for.
 */
#include "net/meta/protocol/server_response_base.h"

#include "engine/base/error.h"
#include "engine/base/format.h"

namespace Lib::Net::Http
{

using namespace Engine;

void ServerResponseBase::Describe(TypeBuilder<ServerResponseBase>& type)
{
    type.Define({
        FIELD(ErrorCode, .Json = "error"),
        FIELD(ErrorMessage, .Json = "error_message"),
    });
}

void ServerResponseBase::ThrowOtherRequest() const
{
    // Reads through Request, so a caller must know that there is one, as TypedRequest does.
    throw CastError(Format("This {0} answers a {1}.", TypeOf(*this).Name, TypeOf(*Request).Name));
}

void ServerResponseBase::ThrowNoResult() const
{
    throw InvalidOperationError(Format("This {0} has no result.", TypeOf(*this).Name));
}

}
