#include "engine/net/socket_error.h"

#include "engine/describe/type_builder.h"

#include <cerrno>

namespace Lib::Engine
{

void Describe(EnumBuilder<SocketError>& values)
{
    values.Define({
        VALUE(SocketError),
        VALUE(AccessDenied),
        VALUE(Fault),
        VALUE(InvalidArgument),
        VALUE(TooManyOpenSockets),
        VALUE(NotSocket),
        VALUE(DestinationAddressRequired),
        VALUE(MessageSize),
        VALUE(AddressAlreadyInUse),
        VALUE(AddressNotAvailable),
        VALUE(NetworkDown),
        VALUE(NetworkUnreachable),
        VALUE(NetworkReset),
        VALUE(ConnectionAborted),
        VALUE(ConnectionReset),
        VALUE(NoBufferSpaceAvailable),
        VALUE(NotConnected),
        VALUE(Shutdown),
        VALUE(TimedOut),
        VALUE(ConnectionRefused),
        VALUE(HostDown),
        VALUE(HostUnreachable),
    });
}

SocketError SocketErrorOf(int systemError)
{
    using enum SocketError;
    static constexpr struct
    {
        int System;
        enum SocketError Code;
    } codes[] = {
        {EACCES, AccessDenied},
        {EFAULT, Fault},
        {EINVAL, InvalidArgument},
        {EMFILE, TooManyOpenSockets},
        {ENFILE, TooManyOpenSockets},
        {EBADF, NotSocket},
        {ENOTSOCK, NotSocket},
        {EDESTADDRREQ, DestinationAddressRequired},
        {EMSGSIZE, MessageSize},
        {EADDRINUSE, AddressAlreadyInUse},
        {EADDRNOTAVAIL, AddressNotAvailable},
        {ENETDOWN, NetworkDown},
        {ENETUNREACH, NetworkUnreachable},
        {ENETRESET, NetworkReset},
        {ECONNABORTED, ConnectionAborted},
        {ECONNRESET, ConnectionReset},
        {ENOBUFS, NoBufferSpaceAvailable},
        {ENOMEM, NoBufferSpaceAvailable},
        {ENOTCONN, NotConnected},
        {EPIPE, Shutdown},
        {ESHUTDOWN, Shutdown},
        {ETIMEDOUT, TimedOut},
        {ECONNREFUSED, ConnectionRefused},
        {EHOSTDOWN, HostDown},
        {EHOSTUNREACH, HostUnreachable},
    };
    for (auto& code : codes)
        if (code.System == systemError)
            return code.Code;
    return SocketError::SocketError;
}

}
