#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/payload.h"

#include <any>
#include <chrono>
#include <functional>
#include <memory>
#include <string>

namespace Lib::Engine
{

// An asset whose large part lies in a payload file. That is read and decoded on another thread and taken on the main
// one. A missing or damaged payload is one error entry; the asset then goes on without.
class BakedAsset : public Asset, public IPayload
{
public:
    // As PayloadPath gives it. Empty for an asset that code fills.
    std::string Payload;

    // True when there is nothing to wait for: the payload is taken or can't be had. Otherwise it is on its way now.
    bool AskForPayload() { return _isSettled || BringPayload(false); }

    void BeginPayload() final;
    bool BringPayload(bool isAwaited) final;
    void FreePayload() final;

    // For taking payloads, all assets together, unless somebody waits.
    static inline std::chrono::steady_clock::duration TimePerFrame = std::chrono::milliseconds(4);

    // For programs whose pictures must not depend on the machine's speed: whoever asks waits.
    static inline bool IsAlwaysAwaited = false;

    static void Describe(TypeBuilder<BakedAsset>& type);

protected:
    // The function runs on another thread and must not see the asset. It checks all sizes and indices, and throws a
    // FormatError for a wrong one.
    using Decoder = std::function<std::any(std::string bytes)>;
    virtual Decoder PayloadDecoder() const = 0;

    // Gets what the decoder answered, and uploads it.
    virtual void TakePayload(std::any decoded) = 0;

    virtual void DropPayload() = 0;

private:
    class Reading;

    void Take();

    std::shared_ptr<Reading> _reading;
    bool _isSettled = false;
    bool _hasFailed = false;
};

}
