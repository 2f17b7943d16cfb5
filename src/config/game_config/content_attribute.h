/*
 * Labels a config with its readiness, purpose and freshness, and with free tags. SharedAttribute
 * holds these labels and compares them. ContentAttribute extends it by inheritance with a
 * description, while GameConfigAttribute contains one beside its folder and update flag.
 */
#pragma once

#include "engine/describe/forward.h"

#include <cstdint>
#include <string>
#include <vector>

// Notes of authors on their configs. The game doesn't read them.
namespace Mechanic::Battle::Impl::Shared::Configs
{

// Declared early because SharedAttribute compares itself with this type, which in turn holds a
// SharedAttribute by value and so can only be defined after it.
struct GameConfigAttribute;

struct SharedAttribute
{
    enum class ReadinessEnum : std::int32_t
    {
        NotReady = 0,
        Preview = 1,
        Ready = 2,
    };
    enum class PurposeEnum : std::int32_t
    {
        Experiment = 0,
        Debug = 1,
        Private = 2,
        GameMaster = 3,
        Released = 4,
    };
    enum class FreshnessEnum : std::int32_t
    {
        Planed = 0,
        Actual = 1,
        Spoiled = 2,
    };

    ReadinessEnum ReadinessTag = ReadinessEnum::NotReady;
    PurposeEnum PurposeTag = PurposeEnum::Experiment;
    FreshnessEnum FreshnessTag = FreshnessEnum::Planed;
    std::vector<std::string> Tags;

    // a common tag, or one of them has none
    bool IsThereTags(const SharedAttribute& other) const;

    // Not transitive, because an empty tag list matches any other: with equal enum labels, {a}
    // equals {} and {} equals {b}, but {a} doesn't equal {b}. Sorting out duplicates or grouping
    // by it would depend on the order.
    bool operator==(const SharedAttribute& other) const;
    bool operator==(const GameConfigAttribute& other) const;

    static void Describe(Lib::Engine::TypeBuilder<SharedAttribute>& type);
};
// Enums can't have member functions, so their descriptions are free functions. In the namespace of
// the enums, argument-dependent lookup can find them.
void Describe(Lib::Engine::EnumBuilder<SharedAttribute::ReadinessEnum>& values);
void Describe(Lib::Engine::EnumBuilder<SharedAttribute::PurposeEnum>& values);
void Describe(Lib::Engine::EnumBuilder<SharedAttribute::FreshnessEnum>& values);

// Compares with the inherited operators, so two that differ only in Description are equal.
struct ContentAttribute : SharedAttribute
{
    std::string Description = "Description here...";

    static void Describe(Lib::Engine::TypeBuilder<ContentAttribute>& type);
};

struct GameConfigAttribute
{
    Configs::SharedAttribute SharedAttribute;
    std::string Folder;
    bool IsUpdateAutomatically = false;

    static void Describe(Lib::Engine::TypeBuilder<GameConfigAttribute>& type);
};

}
