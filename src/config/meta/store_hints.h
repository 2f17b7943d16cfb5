#pragma once

#include "config/meta/meta_image.h"
#include "engine/describe/forward.h"

#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

// One parameter of a hint.
struct KeyDescription
{
    static constexpr std::string_view DEFAULT_GRADE = "{{item_stat.grade.armor_adjective.1}}";
    static constexpr std::string_view KEYS[] = {"[COUNT]", "[NUMBER]", "[MIN]",   "[MAX]",    "[ITEM]",
                                                "[ITEM1]", "[ITEM2]",  "[ITEM3]", "[CHANCE]", "[GRADE]"};
    // what authors choose from: label and text
    static constexpr std::pair<std::string_view, std::string_view> GRADES[] = {
        {"ArmorCommon", "{{item_stat.grade.armor_adjective.1}}"},
        {"ArmorUncommon", "{{item_stat.grade.armor_adjective.2}}"},
        {"ArmorRare", "{{item_stat.grade.armor_adjective.3}}"},
        {"ArmorLegendary", "{{item_stat.grade.armor_adjective.4}}"},
        {"ArmorMythic", "{{item_stat.grade.armor_adjective.5}}"},
        {"ColorCommon", "{{item_stat.grade.color_adjective.1}}"},
        {"ColorUncommon", "{{item_stat.grade.color_adjective.2}}"},
        {"ColorRare", "{{item_stat.grade.color_adjective.3}}"},
        {"ColorLegendary", "{{item_stat.grade.color_adjective.4}}"},
        {"ColorMythic", "{{item_stat.grade.color_adjective.5}}"},
    };

    std::string KeyType = "[COUNT]";
    bool IsGrade = false;
    std::string Value;
    std::string Grade{DEFAULT_GRADE};

    // the rich text that stands for the key; a grade has its colour
    std::string GetValue() const;

    static void Describe(Lib::Engine::TypeBuilder<KeyDescription>& type);
};

// One line of what a crate may contain.
struct StoreProductDescriptionWithHints
{
    static constexpr std::string_view DEFAULT_HINT = "drop_table_hint.armor_count";
    // what authors choose from
    static constexpr std::string_view HINTS[] = {
        DEFAULT_HINT,
        "drop_table_hint.armor_min_grade",
        "drop_table_hint.soft_sum",
        "term.or_list",
        "term.or_list.two",
        "term.or_list.three",
        "drop_table_hint.graded_armor",
        "drop_table_hint.graded_color",
        "drop_table_hint.ungraded_item",
        "drop_table_hint.color_min_grade",
        "drop_table_hint.color_count",
        "drop_table_hint.class_token_count",
    };

    Image Icon;
    std::string Hint = "{{" + std::string(DEFAULT_HINT) + "}}";
    std::vector<KeyDescription> HintParams;

    static void Describe(Lib::Engine::TypeBuilder<StoreProductDescriptionWithHints>& type);
};

// The hints for accounts with an A/B flag that begins so; without a flag, for all others.
struct HintsDescriptionForFlag
{
    std::string Flag;
    std::vector<StoreProductDescriptionWithHints> AlwaysDrops;
    std::vector<StoreProductDescriptionWithHints> ChancedDrops;

    static void Describe(Lib::Engine::TypeBuilder<HintsDescriptionForFlag>& type);
};

// The first that fits one of the flags, else the default, else none.
const HintsDescriptionForFlag* ChooseHints(std::span<const HintsDescriptionForFlag> hints,
                                           std::span<const std::string> flags);

}
