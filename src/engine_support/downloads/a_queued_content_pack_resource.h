#pragma once

#include "engine/base/receiver.h"
#include "engine_support/downloads/a_content_pack_resource.h"
#include "engine_support/downloads/web_request_queue.h"

namespace Lib::Engine::Utils
{
class SideFileRequest;
}

namespace Lib::Engine::Assets::ResourceProviders
{

// A resource that can bring its pack by queued requests. They are watched for stalls, and tried again at once. This way
// needs no frames, so a caller may block on it.
class AQueuedContentPackResource : public AContentPackResource, public Receiver
{
public:
    ~AQueuedContentPackResource() override;

protected:
    void BeginWebWay();

    float PercentComplete() const override;
    std::int64_t DownloadedBytes() const override;

private:
    void BeginAttempt();
    void Update(float unscaledDeltaTime);
    void Advance(float unscaledDeltaTime);
    void WatchForStall(float unscaledDeltaTime);
    void AdvanceCache();
    void OnAttemptFailed(const std::string& failure);
    void End(std::shared_ptr<ContentPack> pack, std::exception_ptr error = nullptr);

    std::optional<BundleCache> _cache;
    std::shared_ptr<Utils::SideFileRequest> _request; // none when the attempt takes what was stored
    WebRequestQueueOperation _queued;
    int _retries = 0;
    std::int64_t _lastDownloadedByteCount = 0;
    float _timeoutTimer = 0;
    int _timeoutOverFrames = 0;
};

}
