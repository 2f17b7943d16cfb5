/*
 * Holds the player's tutorial progress and the content already viewed, and merges a later copy of
 * both into an earlier one. PrivateMetaData::Add unites the viewed lists and leaves the tutorials
 * to TutorialState::Add, which takes over just the scripts that got past Inited. The Describe
 * functions name the fields and enum members for the type tables through which the data becomes
 * JSON and back.
 */
#include "net/meta/protocol/private_meta_data.h"

#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Mechanic::Profile::Model
{

void Describe(Lib::Engine::EnumBuilder<TutorialScriptState>& values)
{
    values.Define({VALUE(None), VALUE(Inited), VALUE(Started), VALUE(Completed), VALUE(Interrupted), VALUE(Cancelled)});
}

TutorialState::TutorialState()
{
    using enum TutorialScript;
    // Reading a stored map clears these entries first, so afterwards the stored ones alone count.
    for (auto script : {None, Items, League, Battle, Finish})
        _states.Add(script, TutorialScriptState::Inited);
}

TutorialScriptState TutorialState::GetState(TutorialScript script) const
{
    auto* state = _states.Find(script);
    return state ? *state : TutorialScriptState::None;
}

void TutorialState::SetScriptState(std::optional<TutorialScript> script, TutorialScriptState state)
{
    if (script)
        _states.Set(*script, state);
}

void TutorialState::Add(const TutorialState& later)
{
    // Inited says nothing new, as a fresh state holds it for its scripts: a later Inited leaves a
    // Completed in place, while a later Started replaces it.
    for (auto& [script, state] : later._states)
        if (state > TutorialScriptState::Inited)
            _states.Set(script, state);
}

void TutorialState::Describe(Lib::Engine::TypeBuilder<TutorialState>& type) { type.Define({FIELD(_states)}); }

void ViewedContentDesc::Describe(Lib::Engine::TypeBuilder<ViewedContentDesc>& type)
{
    type.Define({
        FIELD(EntityIds),
        FIELD(Colors),
        FIELD(Models),
    });
}

template <class T>
static void AddMissing(std::vector<T>& known, const std::vector<T>& more)
{
    // Keeps the order of known and appends what it lacks. A repeat within more is added once,
    // because the next count already sees the new element: {1, 2} and {2, 3, 3} give {1, 2, 3}.
    for (auto& element : more)
        if (std::ranges::count(known, element) == 0)
            known.push_back(element);
}

void PrivateMetaData::Add(const PrivateMetaData& later)
{
    AddMissing(ViewedContent.EntityIds, later.ViewedContent.EntityIds);
    AddMissing(ViewedContent.Colors, later.ViewedContent.Colors);
    AddMissing(ViewedContent.Models, later.ViewedContent.Models);
    TutorialState.Add(later.TutorialState);
}

void PrivateMetaData::Describe(Lib::Engine::TypeBuilder<PrivateMetaData>& type)
{
    type.Define({
        FIELD(ViewedContent),
        FIELD(TutorialState),
    });
}

}
