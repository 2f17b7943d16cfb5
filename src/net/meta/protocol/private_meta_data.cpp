#include "net/meta/protocol/private_meta_data.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Profile::Model
{

void Describe(Lib::Engine::EnumBuilder<TutorialScriptState>& values)
{
    values.Define({VALUE(None), VALUE(Inited), VALUE(Started), VALUE(Completed), VALUE(Interrupted), VALUE(Cancelled)});
}

TutorialState::TutorialState()
{
    using enum TutorialScript;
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

void TutorialState::Describe(Lib::Engine::TypeBuilder<TutorialState>& type) { type.Define({FIELD(_states)}); }

void ViewedContentDesc::Describe(Lib::Engine::TypeBuilder<ViewedContentDesc>& type)
{
    type.Define({
        FIELD(EntityIds),
        FIELD(Colors),
        FIELD(Models),
    });
}

void PrivateMetaData::Describe(Lib::Engine::TypeBuilder<PrivateMetaData>& type)
{
    type.Define({
        FIELD(ViewedContent),
        FIELD(TutorialState),
    });
}

}
