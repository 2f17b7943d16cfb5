#pragma once

#include "core/bus/unsubscriber.h"
#include "engine/base/disposable.h"
#include "engine/loop/delayed_call.h"
#include "meta/i_meta_host.h"
#include "meta/names.h"
#include "meta/states/orders_state.h"
#include "net/meta/http/i_http_client.h"

#include <optional>

namespace Mechanic::Meta
{

using Request = std::shared_ptr<const Lib::Net::Http::HttpRequestBase>;
using Response = Lib::Net::Http::ServerResponseBase;

// Follows what the meta services ask and order to its end, whatever the line does.
//
// - A question is asked again every 2 s until it is answered, since the menus may wait for it. After a login the
//   services ask everything anew.
// - An order ends once: done, refused, or unclear, when nobody can tell whether the server has done it. Without a valid
//   login it waits for the next one, and leaves then. If that is refused, so is the order.
// - It stays under way until the player can see what came of it: all questions that its answer led to are answered, or
//   have failed five times, or once by silence.
// - If it wasn't done, money, inventory and pass are among them, and then he is told: here, and nowhere else. Of
//   several that fail together he reads once. So he does when the server can't show yet what he got.
// - An answer is older than what was ordered after its question. FindNewer tells what that is, so that the answer
//   doesn't undo it.
//
// Client and host outlive it.
class Requests final : public Api::IResponseListener, public Lib::Engine::Disposable
{
public:
    static constexpr double REPEAT_SECONDS = 2;
    static constexpr int MOST_FAILURES = 5; // of a question for which an order waits

    Requests(Api::IHttpClient& client, IMetaHost& host);

    // changes in place
    const StateProperty<States::OrdersState>& Orders() const { return _state; }

    Api::IHttpClient& Client() const { return _client; }
    IMetaHost& Host() const { return _host; }

    void Ask(Request question, Lib::Engine::ReceiverHandle asker);

    // Of a silent one the player isn't told, and nothing is loaded.
    void Order(Request order, bool isSilent, Lib::Engine::Delegate<void(const Response&)> onFailure);

    // The last order of this class that the server hasn't answered: no answer of now knows of it. None if all are.
    template <class TRequest>
    const TRequest* FindNewer() const
    {
        const TRequest* newest = nullptr;
        for (auto& order : _orders)
            if (auto* request = dynamic_cast<const TRequest*>(order.Sent.get()); request && !order.End)
                newest = request;
        return newest;
    }

    void HandleServerEvent(const std::shared_ptr<const Response>& event) override;
    void HandleConnectionUpdate() override;
    void Dispose() override;

private:
    enum class End
    {
        Done,
        Refused,
        Unclear,
    };

    struct Question
    {
        Request Sent;
        Lib::Engine::ReceiverHandle Asker;
        int Number = 0;         // The later, the higher. A repetition keeps it, lest all new orders wait for it.
        bool HasFailed = false; // and waits to be repeated
        int Failures = 0;
    };

    struct PlacedOrder
    {
        Request Sent;
        bool IsSilent = false;
        Lib::Engine::Delegate<void(const Response&)> OnFailure;
        bool WaitsForLogin = false;
        bool HasMetLogout = false;
        bool HasMetSilence = false;
        std::optional<Requests::End> End{};
        int LastQuestion = 0; // before its answer
    };

    static End EndOf(const Response& response);

    void Send(const Question& question);
    void OnAnswer(Question& question, const Response& response);
    void OnAnswer(PlacedOrder& order, const Response& response);
    void Send(const Request& order);
    void OnLoginRefused();
    void Repeat();
    void Settle();
    bool IsSettled(const PlacedOrder& order) const;
    void Tell(const std::vector<PlacedOrder>& ended);

    Api::IHttpClient& _client;
    IMetaHost& _host;
    std::vector<Question> _questions;
    std::vector<PlacedOrder> _orders;
    OwnedState<States::OrdersState> _state;
    int _lastNumber = 0;
    bool _isAnswering = false; // until the end of the frame
    Lib::Engine::DelayedCall _repeat, _settle;
    Lib::Basis::Unsubscriber _unsubscriber;
};

}
