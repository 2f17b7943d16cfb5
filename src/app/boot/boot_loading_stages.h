#pragma once

#include "core/math/weighted_sum.h"
#include "engine_support/text/glyphweave_asset_loader.h"

#include <string>

namespace App::Boot
{

using Lib::Engine::Mathematics::WeightedSum;

// One step of the start. Its work begins when it is made.
class IBootLoadingStage
{
public:
    virtual ~IBootLoadingStage() = default;

    // Asked in each frame: must the caption be drawn anew?
    virtual bool ProgressChanged() { return false; }
    virtual std::string GetHeaderCaption() const = 0;
    virtual WeightedSum GetProgress() = 0;

    // ends with the work, also when that fails
    virtual Lib::Engine::Task<> LoadTask() const = 0;
    virtual bool CheckIfLoadingSucceeded() const = 0;
};

// A stage that waits for one load, which stays held.
class ASingleLoadStage : public IBootLoadingStage
{
public:
    WeightedSum GetProgress() final { return {_load.PercentComplete(), 1}; }
    Lib::Engine::Task<> LoadTask() const final { return _load.GetTask(); }
    bool CheckIfLoadingSucceeded() const final { return _load.HasSucceeded(); }

protected:
    explicit ASingleLoadStage(Lib::Engine::PendingLoad<> load) : _load(std::move(load)) {}

private:
    const Lib::Engine::PendingLoad<> _load;
};

class LocalizationLoadingStage final : public ASingleLoadStage
{
public:
    LocalizationLoadingStage();

    std::string GetHeaderCaption() const override { return "..."; }
};

// the fonts of the player's language
class GlyphweaveLoadingStage final : public ASingleLoadStage
{
public:
    GlyphweaveLoadingStage();

    std::string GetHeaderCaption() const override;
};

}
