#pragma once

#include "engine/assets/asset_location.h"
#include "engine/assets/load_operation.h"

#include <functional>
#include <string>
#include <string_view>

namespace Lib::Engine
{

class Object;

enum class WantedForm
{
    One,
    Array, // the main object and the nested ones, those of the class
    List   // the same
};

// What a caller wants from a location.
struct WantedObjects
{
    const ClassInfo* Class = nullptr;
    WantedForm Form = WantedForm::One;

    bool operator==(const WantedObjects&) const = default;
};

class ProvideOperation;

// One load as its provider sees it. A plain value, to be kept until the load is completed.
class ProvideHandle
{
public:
    explicit ProvideHandle(std::shared_ptr<ProvideOperation> operation) : _operation(std::move(operation)) {}

    const AssetLocation& Location() const;
    const WantedObjects& Wanted() const;

    // the results of the location's dependencies, in their order; empty ones of those that failed
    std::vector<std::any> Dependencies() const;

    void SetProgress(std::function<float()> progress) const;
    void SetDownloadStatus(std::function<DownloadStatus()> status) const;

    // Asked again and again while a caller blocks. It does what is possible at once and answers true when the
    // load is complete.
    void SetWaitForCompletion(std::function<bool()> wait) const;

    // Once; a second completion is logged and ignored. A result that nobody waits for any more is released at
    // once. Objects are given as Ref<Object> or std::vector<Object*>.
    void Complete(std::any result, bool hasSucceeded, std::exception_ptr error = nullptr) const;

private:
    std::shared_ptr<ProvideOperation> _operation;
};

// Brings what a location names. The catalogue gives the provider's id for each location.
class IAssetProvider
{
public:
    virtual ~IAssetProvider() = default;

    virtual void Provide(const ProvideHandle& handle) = 0;

    // the last load of it was released
    virtual void Release(const AssetLocation& /*location*/, const std::any& /*result*/) {}

    virtual const ClassInfo* GetDefaultType(const AssetLocation& location) { return location.Class; }
};

}
