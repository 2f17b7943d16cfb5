#pragma once

#include "engine/assets/asset_provider.h"
#include "engine/assets/payload.h"

#include <chrono>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Lib::Engine
{

class AssetStore;
class INodeTree;

// Loads content files in slices of the frame, so that a loading screen moves.
class ContentLoads
{
public:
    explicit ContentLoads(AssetStore& store) : _store(store) {}

    // Gets the file and the hold on what it needs; no file when there is none or nothing could be made of it.
    using Receiver = std::function<void(const LoadedFile* file, PayloadHold payloads)>;
    void Add(std::string address, Receiver receiver);

    void Advance(std::chrono::steady_clock::duration limit);

    // The same without a limit, for a caller who waits.
    void Finish();

    // Forgets those that go on. Their receivers may hold this object in turn.
    void Drop();

    // Of those that go on, 0 to 1.
    float Progress() const;

    AssetStore& Store() const { return _store; }

    // Hands out the nodes of a complete scene; see AssetStore.
    std::unique_ptr<INodeTree> TakeScene(std::string_view address);

private:
    struct Load
    {
        std::string Address;
        Receiver Receive;
        const LoadedFile* File = nullptr;
        PayloadHold Payloads{};
    };

    // False when the time is up before all files are complete.
    bool AdvanceFiles(std::chrono::steady_clock::time_point end);
    void HandOut(bool isAwaited);

    AssetStore& _store;
    Payloads _payloads;
    std::deque<Load> _new;
    std::vector<Load> _requested;
    std::vector<Load> _complete; // until their payloads are there
};

// Provides the content files that lie open in the content's folder, not in packs.
class ContentFileProvider final : public IAssetProvider
{
public:
    static constexpr const char* Id = "ContentFiles";

    // For benchmarks: those given out, less those released.
    static inline int HeldLoads = 0;

    explicit ContentFileProvider(std::shared_ptr<ContentLoads> loads) : _loads(std::move(loads)) {}

    void Provide(const ProvideHandle& handle) override;
    void Release(const AssetLocation& location, const std::any& result) override;

private:
    using Holds = std::unordered_multimap<const AssetLocation*, PayloadHold>;

    std::shared_ptr<ContentLoads> _loads;
    std::shared_ptr<Holds> _holds = std::make_shared<Holds>(); // one for each load that is not released
};

}
