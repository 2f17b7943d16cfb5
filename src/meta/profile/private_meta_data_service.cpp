/*
 * Keeps a local copy of a server record and compares JSON texts to tell what is news and what must
 * be sent. Local changes edit the copy silently and start one delayed write-back, which TrySend
 * drops if the text equals _lastMetaDataJson. An answer takes in local changes that it may not
 * know of, and a failed order clears the remembered text so that a later attempt sends again.
 */
#include "meta/profile/private_meta_data_service.h"

#include "net/meta/protocol/account_api.h"
#include "net/meta/protocol/record_json.h"

namespace Mechanic::Profile::Impl::Client
{

using namespace Meta;
using Api::Protocol::Message::JsonSerializers::TextOfRecord;
using Model::PrivateMetaData;

void PrivateMetaDataService::Invalidate() { Ask<Calls::PrivateMetaDataRequest>(); }

void PrivateMetaDataService::Dispose()
{
    AMetaService::Dispose();
    _writeBack.Cancel();
}

void PrivateMetaDataService::OnResponse(const Response& response)
{
    auto* answer = As<Responses::PrivateMetaDataResponse>(response);
    if (!answer)
        return;

    auto received = answer->GetResult().MetaData.value_or(PrivateMetaData());
    auto text = TextOfRecord(received);
    if (text == _lastMetaDataJsonReceivedFromServer)
        return;
    _lastMetaDataJsonReceivedFromServer = text;

    const auto current = _metaData.Value();
    // The copy holds changes that were never sent, or an update is still unanswered, so the answer
    // may lack them.
    if (current &&
        (TextOfRecord(*current) != _lastMetaDataJson || _requests.FindNewer<Calls::PrivateMetaDataUpdateRequest>()))
    {
        received.Add(*current);
        WriteBackLater();
    }

    _isRead = true;
    // This is the server's text without what was merged in, so TrySend sees a difference exactly
    // when the merge changed something.
    _lastMetaDataJson = std::move(text);
    _metaData.SetValue(std::make_shared<PrivateMetaData>(std::move(received)));
}

void PrivateMetaDataService::UpdateMetaData(const Model::ReducePrivateMetaDataDelegate& reducer)
{
    if (!_metaData.Value())
        _metaData.SetSilentValue(std::make_shared<PrivateMetaData>());
    reducer(*_metaData.Value());
    WriteBackLater();
}

void PrivateMetaDataService::ResetMetaData()
{
    // The empty record is meant to replace the server's, so its write-back needn't wait for an
    // answer.
    _isRead = true;
    _metaData.SetSilentValue(std::make_shared<PrivateMetaData>());
    WriteBackLater();
}

void PrivateMetaDataService::OnConnectionUpdate()
{
    Invalidate();
    if (_metaData.Value())
        WriteBackLater();
}

void PrivateMetaDataService::OnOrderFailed(const Response& answer)
{
    // What is refused waits for the next change or login: each repetition would end like this one.
    _lastMetaDataJson.clear();
    // A 503 is tried again after the delay, a 403 isn't.
    if (answer.StatusCode < 400 || answer.StatusCode >= 500)
        WriteBackLater();
}

void PrivateMetaDataService::WriteBackLater()
{
    // Later calls don't push the timer back: changes at 0 s, 1 s and 1.9 s all leave together at 2
    // s.
    if (!std::exchange(_isWriteBackWaiting, true))
        _writeBack.AfterRealTime(SEND_DATA_DELAY, {this, &PrivateMetaDataService::TrySend});
}

void PrivateMetaDataService::TrySend()
{
    _isWriteBackWaiting = false;
    // The value is never null here, since each path that starts the timer has set or checked one.
    auto text = TextOfRecord(*_metaData.Value());
    if (!_isRead || text == _lastMetaDataJson)
        return;

    // Remembered when sent, not when answered, so an unchanged record isn't sent twice meanwhile.
    _lastMetaDataJson = std::move(text);
    SendCurrentData();
}

void PrivateMetaDataService::SendCurrentData()
{
    if (auto current = _metaData.Value(); current && _isRead)
        OrderSilently<Calls::PrivateMetaDataUpdateRequest>(*current);
}

}
