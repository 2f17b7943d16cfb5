#include "config/meta/store_hints.h"

#include "config/game_config/game_config_provider.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"
#include "engine_support/localization/localization_manager.h"

#include <algorithm>
#include <fmt/format.h>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::TypeBuilder;

static std::string Localized(std::string_view text)
{
    return Lib::Localization::LocalizationManager::Instance().LocalizeTextWithParams(text, true);
}

// That of the smallest digit in it. None without a digit, or for a grade without a colour.
static const Lib::Engine::Color* ColorOfGrade(std::string_view grade)
{
    auto& colors = GameConfigProvider::Instance().GetGameConfig().GeneralLootConfig.ColorByLootGrade;
    for (std::uint16_t number = 0; number < 10; ++number)
        if (grade.contains(char('0' + number)))
            return colors.Find(number);
    return nullptr;
}

std::string KeyDescription::GetValue() const
{
    if (!IsGrade)
        return KeyType.contains("ITEM") ? Localized(Value) : "<color=white>" + Value + "</color>";

    auto* color = ColorOfGrade(Grade);
    if (!color)
        return "<uppercase>" + Localized(Grade) + "</uppercase>";
    return fmt::format("<uppercase><color={}>{}</color></uppercase>", color->ToHex(), Localized(Grade));
}

const HintsDescriptionForFlag* ChooseHints(std::span<const HintsDescriptionForFlag> hints,
                                           std::span<const std::string> flags)
{
    for (auto& entry : hints)
        if (!entry.Flag.empty() && std::ranges::any_of(flags, [&](auto& flag) { return flag.starts_with(entry.Flag); }))
            return &entry;
    auto plain = std::ranges::find(hints, "", &HintsDescriptionForFlag::Flag);
    return plain != hints.end() ? &*plain : nullptr;
}

void KeyDescription::Describe(TypeBuilder<KeyDescription>& type)
{
    type.Define({FIELD(KeyType), FIELD(IsGrade), FIELD(Value), FIELD(Grade)});
}

void StoreProductDescriptionWithHints::Describe(TypeBuilder<StoreProductDescriptionWithHints>& type)
{
    type.Define({FIELD(Icon), FIELD(Hint), FIELD(HintParams)});
}

void HintsDescriptionForFlag::Describe(TypeBuilder<HintsDescriptionForFlag>& type)
{
    type.Define({FIELD(Flag), FIELD(AlwaysDrops), FIELD(ChancedDrops)});
}

}
