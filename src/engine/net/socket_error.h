#pragma once

#include "engine/describe/forward.h"

namespace Lib::Engine
{

enum class SocketError
{
    SocketError = -1, // any other
    AccessDenied = 10013,
    Fault = 10014,
    InvalidArgument = 10022,
    TooManyOpenSockets = 10024,
    NotSocket = 10038,
    DestinationAddressRequired = 10039,
    MessageSize = 10040,
    AddressAlreadyInUse = 10048,
    AddressNotAvailable = 10049,
    NetworkDown = 10050,
    NetworkUnreachable = 10051,
    NetworkReset = 10052,
    ConnectionAborted = 10053,
    ConnectionReset = 10054,
    NoBufferSpaceAvailable = 10055,
    NotConnected = 10057,
    Shutdown = 10058,
    TimedOut = 10060,
    ConnectionRefused = 10061,
    HostDown = 10064,
    HostUnreachable = 10065,
};
void Describe(EnumBuilder<SocketError>& values);

// from a value of errno
SocketError SocketErrorOf(int systemError);

}
