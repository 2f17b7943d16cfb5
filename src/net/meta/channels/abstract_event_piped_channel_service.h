#pragma once

#include "engine/loop/streams/subject.h"
#include "net/meta/channels/abstract_channel_service.h"

namespace Lib::Net::Channel
{

// A service that passes its topic's events on to a subject of its owner. The subject outlives every channel, so it
// is never completed.
template <class TEvent>
class AbstractEventPipedChannelService : public AbstractChannelService
{
public:
    AbstractEventPipedChannelService(std::shared_ptr<IChannelClient> channelClient,
                                     Engine::Subject<TEvent> eventSubject)
        : AbstractChannelService(std::move(channelClient)),
          _eventSubject(std::move(eventSubject))
    {}

    ~AbstractEventPipedChannelService() override { _channelDisposable.Dispose(); }

protected:
    virtual Engine::Stream<TEvent> ObserveEvents(const std::shared_ptr<Engine::Channel>& channel) = 0;

    void Init(const std::shared_ptr<Engine::Channel>& channel) override
    {
        _channelDisposable.Clear();
        _channelDisposable.Add(
            ObserveEvents(channel).Subscribe([subject = _eventSubject](const TEvent& event) { subject.Push(event); }));
    }

    void OnBeforeShutDown() override { _channelDisposable.Clear(); }

private:
    const Engine::Subject<TEvent> _eventSubject;
    Engine::CompositeDisposable _channelDisposable;
};

}
