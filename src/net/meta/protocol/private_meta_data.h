#pragma once

#include "config/meta/tutorial_script.h"
#include "core/bus/reactive_property.h"
#include "engine/base/ordered_map.h"
#include "engine/describe/forward.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Mechanic::Profile::Model
{

enum class TutorialScriptState : std::int32_t
{
    None = 0,
    Inited = 1,
    Started = 2,
    Completed = 3,
    Interrupted = 4,
    Cancelled = 5,
};
void Describe(Lib::Engine::EnumBuilder<TutorialScriptState>& values);

// How far the player is in each tutorial of the menus.
class TutorialState
{
public:
    // every script is Inited
    TutorialState();

    // None for a script that the server's copy lacks
    TutorialScriptState GetState(TutorialScript script) const;
    // does nothing without a script
    void SetScriptState(std::optional<TutorialScript> script, TutorialScriptState state);

    // takes over the scripts that the other one has begun
    void Add(const TutorialState& later);

    static void Describe(Lib::Engine::TypeBuilder<TutorialState>& type);

private:
    Lib::Engine::Map<TutorialScript, TutorialScriptState> _states;
};

// What is no longer marked as new.
struct ViewedContentDesc
{
    std::vector<std::uint32_t> EntityIds;
    std::vector<std::string> Colors;
    std::vector<std::string> Models;

    static void Describe(Lib::Engine::TypeBuilder<ViewedContentDesc>& type);
};

// What the client keeps on the meta server for itself.
struct PrivateMetaData
{
    ViewedContentDesc ViewedContent;
    Model::TutorialState TutorialState;

    // what was viewed and begun since
    void Add(const PrivateMetaData& later);

    static void Describe(Lib::Engine::TypeBuilder<PrivateMetaData>& type);
};

using ReducePrivateMetaDataDelegate = std::function<void(PrivateMetaData& metaData)>;

class IPrivateMetaDataHolder
{
public:
    virtual ~IPrivateMetaDataHolder() = default;

    virtual const Lib::Basis::IReadOnlyReactiveProperty<std::shared_ptr<PrivateMetaData>>& MetaData() const = 0;

    // The reducer changes the current data in place.
    virtual void UpdateMetaData(const ReducePrivateMetaDataDelegate& reducer) = 0;
    virtual void ResetMetaData() = 0;
    virtual void SendCurrentData() = 0;
};

}
