/*
 * Compares attribute labels and describes their types. Equality needs the three enum labels to be
 * the same but takes tags loosely, through IsThereTags.
 */
#include "config/game_config/content_attribute.h"

#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

bool SharedAttribute::IsThereTags(const SharedAttribute& other) const
{
    // {a, b} and {b, c} match through b, while {a} and {c} don't. The two empty() tests are needed
    // because find_first_of returns the end for an empty list, which would read as no match.
    return Tags.empty() || other.Tags.empty() || std::ranges::find_first_of(Tags, other.Tags) != Tags.end();
}

bool SharedAttribute::operator==(const SharedAttribute& other) const
{
    return ReadinessTag == other.ReadinessTag && PurposeTag == other.PurposeTag && FreshnessTag == other.FreshnessTag &&
           IsThereTags(other);
}

// SharedAttribute is the member here and not the type. Folder and IsUpdateAutomatically play no
// part in the comparison.
bool SharedAttribute::operator==(const GameConfigAttribute& other) const { return *this == other.SharedAttribute; }

void Describe(Lib::Engine::EnumBuilder<SharedAttribute::ReadinessEnum>& values)
{
    values.Define({VALUE(NotReady), VALUE(Preview), VALUE(Ready)});
}

void Describe(Lib::Engine::EnumBuilder<SharedAttribute::PurposeEnum>& values)
{
    values.Define({VALUE(Experiment), VALUE(Debug), VALUE(Private), VALUE(GameMaster), VALUE(Released)});
}

void Describe(Lib::Engine::EnumBuilder<SharedAttribute::FreshnessEnum>& values)
{
    values.Define({VALUE(Planed), VALUE(Actual), VALUE(Spoiled)});
}

void SharedAttribute::Describe(Lib::Engine::TypeBuilder<SharedAttribute>& type)
{
    type.Define({FIELD(ReadinessTag), FIELD(PurposeTag), FIELD(FreshnessTag), FIELD(Tags)});
}

void ContentAttribute::Describe(Lib::Engine::TypeBuilder<ContentAttribute>& type)
{
    // SharedAttribute is passed as the base, so only the field that this type adds is listed.
    type.Define<SharedAttribute>({FIELD(Description, .Json = "_description")});
}

void GameConfigAttribute::Describe(Lib::Engine::TypeBuilder<GameConfigAttribute>& type)
{
    type.Define({FIELD(SharedAttribute), FIELD(Folder), FIELD(IsUpdateAutomatically)});
}

}
