#include "engine/net/socket_thread.h"

#include "engine/loop/guard.h"

#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/post.hpp>

#include <future>
#include <thread>

namespace Lib::Engine
{
namespace
{

class Runner
{
public:
    explicit Runner(boost::asio::io_context& context) : _context(context), _thread([this] { Run(); }) {}

    ~Runner()
    {
        _context.stop();
        _thread.join();
    }

private:
    void Run()
    {
        auto keepRunning = make_work_guard(_context);
        while (!_context.stopped())
            Guard(nullptr, [&] { _context.run(); });
    }

    boost::asio::io_context& _context;
    std::thread _thread;
};

}

boost::asio::io_context& SocketThread::Context()
{
    // its end would wait for a name server that does not answer
    [[clang::no_destroy]] static boost::asio::io_context context;
    static Runner runner(context);
    return context;
}

void SocketThread::Post(std::function<void()> action) { post(Context(), std::move(action)); }

void SocketThread::RunAndWait(const std::function<void()>& action)
{
    // the process is ending and the thread is gone
    if (Context().stopped())
        return action();

    auto task = std::make_shared<std::packaged_task<void()>>(action);
    auto done = task->get_future();
    Post([task] { (*task)(); });
    done.get();
}

}
