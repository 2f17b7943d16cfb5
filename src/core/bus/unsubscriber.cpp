#include "core/bus/unsubscriber.h"

#include "engine/loop/guard.h"

namespace Lib::Basis
{

Unsubscriber::~Unsubscriber()
{
    while (_nextAction < _unsubscribeActions.size())
        Engine::Guard(nullptr, [&] { RunNextAction(); });
    Engine::Guard(nullptr, [&] { UnsubscribeAll(); });
}

void Unsubscriber::Add(Engine::Delegate<void()> unsubscribe)
{
    if (unsubscribe)
        _unsubscribeActions.push_back(std::move(unsubscribe));
}

void Unsubscriber::Add(std::shared_ptr<Engine::Disposable> disposable)
{
    if (!_compositeDisposable)
        _compositeDisposable = std::make_shared<Engine::CompositeDisposable>();
    _compositeDisposable->Add(std::move(disposable));
}

void Unsubscriber::UnsubscribeAll()
{
    try
    {
        while (_nextAction < _unsubscribeActions.size())
            RunNextAction();
    }
    catch (...)
    {
        _nextAction = 0;
        throw;
    }
    _unsubscribeActions.clear();
    _nextAction = 0;

    // It stays in place meanwhile: what is added to a disposed one ends at once.
    if (auto disposables = _compositeDisposable)
    {
        disposables->Dispose();
        _compositeDisposable = nullptr;
    }
}

// An action may add others and may even come back to UnsubscribeAll, which then goes on behind it.
void Unsubscriber::RunNextAction()
{
    auto action = _unsubscribeActions[_nextAction++];
    action();
}

}
