#pragma once

#include "core/logging/debug_logger.h"
#include "engine/base/disposable.h"
#include "engine/loop/task.h"

#include <map>
#include <memory>
#include <string>

namespace Lib::Engine::WebData
{

// T is a reference that may be none.
template <class T>
class IWebResourceProvider
{
public:
    virtual ~IWebResourceProvider() = default;

    virtual Task<T> LoadResourceAsync(std::string url, CancelToken cancellationToken) = 0;
    virtual void DestroyResource(T resource) = 0;
};

// Keeps a resource until it is disposed.
template <class T>
class IResourceLoadHandle : public Disposable
{
public:
    // gives none when the resource can't be had
    virtual Engine::Task<T> Task() const = 0;
};

// One load and one resource for each url, for as long as it has a handle.
template <class T>
class WebResourceManager final : public Disposable
{
public:
    explicit WebResourceManager(std::shared_ptr<IWebResourceProvider<T>> provider) : _provider(std::move(provider)) {}

    std::shared_ptr<IResourceLoadHandle<T>> LoadResourceAsync(const std::string& url)
    {
        auto& operation = _operationsByUrl[url];
        if (!operation || operation->IsDisposed())
            operation = std::make_shared<LoadOperation>(_provider, url);
        return std::make_shared<LoadHandle>(operation);
    }

    // also of those that still have handles
    void Dispose() override
    {
        for (auto& [url, operation] : std::exchange(_operationsByUrl, {}))
            operation->Dispose();
    }

private:
    using Provider = std::shared_ptr<IWebResourceProvider<T>>;

    class LoadOperation
    {
    public:
        LoadOperation(Provider provider, const std::string& url)
            : _provider(std::move(provider)),
              _task(_provider->LoadResourceAsync(url, _cts.Token()))
        {}

        bool IsDisposed() const { return _cts.Token().IsCancelled(); }
        const Engine::Task<T>& Task() const { return _task; }

        void Acquire()
        {
            if (IsDisposed())
                throw InvalidOperationError("Resource is already disposed.");
            ++_refCount;
        }

        void Release()
        {
            if (--_refCount < 0)
                throw InvalidOperationError("Negative RefCount.");
            if (_refCount == 0)
                Dispose();
        }

        void Dispose()
        {
            if (IsDisposed())
                return;
            _cts.Cancel();
            DestroyResult(_task, _provider).Forget();
        }

    private:
        static Engine::Task<> DestroyResult(Engine::Task<T> load, Provider provider)
        {
            if (auto resource = co_await load)
                provider->DestroyResource(resource);
        }

        Provider _provider;
        CancelSource _cts;
        Engine::Task<T> _task;
        int _refCount = 0;
    };

    class LoadHandle final : public IResourceLoadHandle<T>
    {
    public:
        explicit LoadHandle(std::shared_ptr<LoadOperation> operation) : _operation(std::move(operation))
        {
            _operation->Acquire();
        }

        Engine::Task<T> Task() const override
        {
            if (_operation)
                return _operation->Task();

            Logging::DebugLogger::LogError("LoadHandle", "Attempt to use a disposed handle.");
            TaskSource<T> none;
            none.SetResult(T());
            return none.GetTask();
        }

        void Dispose() override
        {
            if (auto operation = std::exchange(_operation, nullptr))
                operation->Release();
        }

    private:
        std::shared_ptr<LoadOperation> _operation; // none once disposed
    };

    Provider _provider;
    std::map<std::string, std::shared_ptr<LoadOperation>> _operationsByUrl;
};

}
