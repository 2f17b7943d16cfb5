#pragma once

#include "engine/loop/delayed_call.h"
#include "meta/a_meta_service.h"
#include "net/meta/protocol/private_meta_data.h"

namespace Mechanic::Profile::Impl::Client
{

// What the client keeps on the meta server for itself: what was viewed, and how far the tutorials are.
//
// - Listeners hear of answers that differ from the one before, never of local changes.
// - A change is written back SEND_DATA_DELAY later, together with all that follow it until then.
// - What was changed since an answer was asked for is added to it.
// - Nothing is written before the server's copy is known.
class PrivateMetaDataService final : public Meta::AMetaService, public Model::IPrivateMetaDataHolder
{
public:
    static constexpr double SEND_DATA_DELAY = 2; // real seconds

    explicit PrivateMetaDataService(Meta::Requests& requests) : AMetaService(requests) {}

    // none before the first answer or change
    const Meta::StateProperty<Model::PrivateMetaData>& MetaData() const override { return _metaData; }

    void UpdateMetaData(const Model::ReducePrivateMetaDataDelegate& reducer) override;
    void ResetMetaData() override;
    void SendCurrentData() override;

    void Invalidate() override;

    // drops a write-back that still waits
    void Dispose() override;

private:
    void OnResponse(const Meta::Response& response) override;
    void OnOrderFailed(const Meta::Response& answer) override;
    void OnConnectionUpdate() override;

    void WriteBackLater();
    void TrySend();

    Lib::Basis::ReactiveProperty<std::shared_ptr<Model::PrivateMetaData>> _metaData;
    std::string _lastMetaDataJson; // sent or received
    std::string _lastMetaDataJsonReceivedFromServer;
    bool _isRead = false;
    bool _isWriteBackWaiting = false;
    Lib::Engine::DelayedCall _writeBack;
};

}
