#pragma once

#include <functional>

namespace boost::asio
{

class io_context;

}

namespace Lib::Engine
{

// The thread on which all websockets and web servers live. It begins with its first use, sleeps while they are idle,
// and ends with the process without waiting for any peer.
struct SocketThread
{
    static boost::asio::io_context& Context();

    // in the order of posting, from any thread
    static void Post(std::function<void()> action);

    static void RunAndWait(const std::function<void()>& action);
};

}
