#include "meta/requests.h"

#include "engine/loop/guard.h"
#include "meta/a_meta_service.h"
#include "meta/battle_pass/battle_pass_messages.h"
#include "meta/currency/player_currency_service.h"
#include "meta/inventory/inventory_messages.h"
#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/inventory_api.h"
#include "net/meta/protocol/store_api.h"

#include <set>

namespace Mechanic::Meta
{

using Lib::Engine::ReceiverHandle;
using Lib::Engine::TypeOf;
using Lib::Net::Http::UnauthorizedResponse;
using Lib::Net::Http::UnreadableResponse;

static bool IsSameKind(const Request& one, const Request& other) { return &TypeOf(*one) == &TypeOf(*other); }

static bool IsRefusal(const Response& response)
{
    return response.StatusCode >= 400 && response.StatusCode < 500 &&
           !dynamic_cast<const UnreadableResponse*>(&response);
}

Requests::Requests(Api::IHttpClient& client, IMetaHost& host) : _client(client), _host(host)
{
    _unsubscriber.Add(client.AddListener(*this));
}

void Requests::Dispose()
{
    StopReceiving();
    _unsubscriber.UnsubscribeAll();
    _repeat.Cancel();
    _settle.Cancel();
}

// -- questions

void Requests::Ask(Request question, ReceiverHandle asker)
{
    // the new one replaces one that would be repeated, and no order waits for what has failed often
    int failures = 0;
    for (auto& asked : _questions)
        if (IsSameKind(asked.Sent, question))
            failures = std::max(failures, asked.Failures);
    std::erase_if(_questions, [&](auto& asked) { return asked.HasFailed && IsSameKind(asked.Sent, question); });

    // While answers are delivered, nothing has left since: one that waits in the line will tell of all that they say,
    // and one that a change has overtaken is sent again.
    const auto path = question->RequestPath();
    const auto known = std::ranges::find(_questions, path, [](auto& asked) { return asked.Sent->RequestPath(); });
    if (_isAnswering && known != _questions.end())
    {
        known->Number = ++_lastNumber;
        return;
    }

    Send(Question{std::move(question), std::move(asker), ++_lastNumber, false, failures});
}

void Requests::Send(const Question& question)
{
    _questions.push_back(question);
    if (!_client.Call(question.Sent))
        std::erase_if(_questions, [&](auto& asked) { return asked.Sent == question.Sent; });
}

void Requests::OnAnswer(Question& question, const Response& response)
{
    // a repetition would come after the answer to a later one, and undo it
    const bool isReplaced = std::ranges::any_of(_questions, [&](auto& other) {
        return other.Number > question.Number && IsSameKind(other.Sent, question.Sent);
    });
    if (isReplaced || EndOf(response) == End::Done || dynamic_cast<const UnauthorizedResponse*>(&response))
    {
        _questions.erase(_questions.begin() + (&question - _questions.data()));
        return;
    }

    if (std::ranges::none_of(_questions, &Question::HasFailed))
        _repeat.AfterRealTime(REPEAT_SECONDS, {this, &Requests::Repeat});
    question.HasFailed = true;
    question.Failures += response.WasSilent() ? MOST_FAILURES : 1; // that took long enough
}

void Requests::Repeat()
{
    auto failed = _questions;
    std::erase_if(failed, [](auto& question) { return !question.HasFailed || !question.Asker.Find(); });
    std::erase_if(_questions, &Question::HasFailed);
    for (auto& question : failed)
    {
        question.HasFailed = false;
        Send(question);
    }
}

// -- orders

void Requests::Order(Request order, bool isSilent, Lib::Engine::Delegate<void(const Response&)> onFailure)
{
    _orders.push_back({.Sent = order, .IsSilent = isSilent, .OnFailure = std::move(onFailure)});
    _state->UnderWay.push_back(order);
    Send(order);
    _state.Fire();
}

// One that the client refuses makes the login begin anew.
void Requests::Send(const Request& order)
{
    const bool hasLeft = _client.Call(order);
    if (auto placed = std::ranges::find(_orders, order, &PlacedOrder::Sent); placed != _orders.end())
    {
        placed->WaitsForLogin = !hasLeft;
        placed->HasMetLogout |= !hasLeft;
    }
}

void Requests::HandleConnectionUpdate()
{
    for (auto orders = _orders; auto& order : orders)
        if (order.WaitsForLogin)
            Send(order.Sent);
}

void Requests::OnAnswer(PlacedOrder& order, const Response& response)
{
    // The server knows better than the clock whether a login has run out. But a new one must help, and what may have
    // been done already isn't ordered anew.
    order.WaitsForLogin = dynamic_cast<const UnauthorizedResponse*>(&response) && !response.WasResent &&
                          !std::exchange(order.HasMetLogout, true);
    if (order.WaitsForLogin)
        return;

    // of what only asks, as whether an offer still stands, the client gives up the first time
    if (response.WasSilent() && !CarriesBody(order.Sent->RequestMethod()) && !std::exchange(order.HasMetSilence, true))
        return Send(order.Sent);

    order.End = EndOf(response);
    order.LastQuestion = _lastNumber;
    if (order.End == End::Done)
        return;

    // the services may order more
    const auto onFailure = order.OnFailure;
    if (!order.IsSilent)
    {
        Publish(Currency::RequestCurrencyMessage());
        Publish(Inventory::Impl::Client::Messages::RequestInventoryMessage());
        Publish(BattlePass::Messages::RequestBattlePassInfoMessage());
    }
    Lib::Engine::Guard(nullptr, [&] { onFailure(response); });
}

// Nothing that waits for it will leave. Whoever orders next makes it begin anew.
void Requests::OnLoginRefused()
{
    for (auto orders = _orders; auto& order : orders)
    {
        if (!order.WaitsForLogin)
            continue;
        auto refusal = std::make_shared<UnauthorizedResponse>();
        refusal->ApplyStatusCode(401);
        refusal->Request = order.Sent;
        HandleServerEvent(refusal);
    }
}

// -- answers

void Requests::HandleServerEvent(const std::shared_ptr<const Response>& event)
{
    if (!event || !event->Request)
        return;

    _isAnswering = true;
    _settle.AtEndOfFrame({this, &Requests::Settle});

    if (auto question = std::ranges::find(_questions, event->Request, &Question::Sent); question != _questions.end())
        OnAnswer(*question, *event);
    else if (auto order = std::ranges::find(_orders, event->Request, &PlacedOrder::Sent); order != _orders.end())
        OnAnswer(*order, *event);
    else if (dynamic_cast<const Calls::AuthorizeByGuidRequest*>(event->Request.get()) &&
             (IsRefusal(*event) || event->WasSilent()))
        OnLoginRefused();
}

auto Requests::EndOf(const Response& response) -> End
{
    if (&TypeOf(response) == &response.Request->ResponseType() && response.HasResult())
        return End::Done;

    // what was sent twice may have been done the first time
    return IsRefusal(response) && !response.WasResent ? End::Refused : End::Unclear;
}

bool Requests::IsSettled(const PlacedOrder& order) const
{
    // one that always fails may have nothing to do with it
    const auto mayTellMore = [&](auto& asked) {
        return asked.Number > order.LastQuestion && asked.Failures < MOST_FAILURES;
    };
    if (!order.End || std::ranges::any_of(_questions, mayTellMore))
        return false;

    // of several that fail together the player reads once
    return order.End == End::Done ||
           std::ranges::none_of(_orders, [&](auto& other) { return !other.End && IsSameKind(other.Sent, order.Sent); });
}

// By now all services have heard the answers of this frame, and have asked for what those change.
void Requests::Settle()
{
    _isAnswering = false;

    std::vector<PlacedOrder> ended;
    std::ranges::copy_if(_orders, std::back_inserter(ended), [this](auto& order) { return IsSettled(order); });
    if (ended.empty())
        return;

    for (auto& order : ended)
    {
        std::erase_if(_orders, [&](auto& placed) { return placed.Sent == order.Sent; });
        std::erase(_state->UnderWay, order.Sent);
    }
    _state.Fire();
    Tell(ended);
}

static bool IsPurchase(const Request& order)
{
    return dynamic_cast<const Calls::ProductPurchaseRequest*>(order.get()) ||
           dynamic_cast<const Calls::OfferPurchaseRequest*>(order.get());
}

void Requests::Tell(const std::vector<PlacedOrder>& ended)
{
    const auto isUnseen = [this](auto& order) {
        return std::ranges::any_of(_questions, [&](auto& asked) {
            return asked.Number > order.LastQuestion && dynamic_cast<const Calls::InventoryRequest*>(asked.Sent.get());
        });
    };
    std::set<std::pair<std::string, std::string>> messages;
    for (auto& order : ended)
    {
        if (order.IsSilent)
            continue;
        if (order.End == End::Done)
        {
            if (isUnseen(order))
                messages.insert({"{{message.popup.request_unclear.title}}", "{{message.popup.request_unseen}}"});
        }
        else if (order.End == End::Unclear)
            messages.insert({"{{message.popup.request_unclear.title}}", "{{message.popup.request_unclear}}"});
        else if (IsPurchase(order.Sent))
            messages.insert({"{{message.popup.purchase_failed.title}}", "{{message.popup.purchase_failed.text}}"});
        else
            messages.insert({"{{message.popup.request_failed.title}}", "{{message.popup.request_failed}}"});
    }
    for (auto& [title, text] : messages)
        _host.ShowMessage(title, text);
}

}
