/*
 * Makes accounts, registers them, keeps their profile and logins, and turns them into the records
 * that clients get. NewAccount leaves an account without kit or profile; FinishRegistration adds
 * both once. CatchUp brings tasks and battle pass up to the present before another rule looks at
 * them. The functions work on the account they are given and store nothing, so saving is left to
 * the caller.
 */
#include "local_meta/rules/accounts.h"

#include "config/classes/player_class_config.h"
#include "config/classes/start_classes_config.h"
#include "config/items/item_configs.h"
#include "config/meta/battle_pass_events.h"
#include "config/meta/local_meta_rules.h"
#include "config/scenarios/game_mode_config.h"
#include "config/scenarios/scenario_collection_config.h"
#include "engine/base/random.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/battle_pass.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/inventory.h"
#include "local_meta/rules/leagues.h"
#include "local_meta/rules/loot.h"
#include "local_meta/rules/tasks.h"

namespace App::LocalMeta
{

using namespace Configs;
using Mechanic::Matching::Model::RegisterStatus;
using Mechanic::Profile::Model::CharacterProfile;

// Counted in characters, not bytes: 32 letters of two bytes each still fit.
static constexpr int MaxNameLength = 32;

Account NewAccount(std::string region)
{
    Account account;
    account.Uuid = Lib::Engine::Guid::New();
    account.CreatedAt = Now();
    account.PublicCode = DrawPublicCode();
    account.Region = region.empty() ? DefaultRegion : region;
    account.Flags = RulesOf(account).NewAccountFlags;

    auto* mode = GameOf(account).ScenarioCollectionConfig->InitialMode();
    // Without an initial mode in the config, the account starts in the default one.
    account.GameMode = mode ? mode->MetaId : ScenarioCollectionConfig::DEFAULT_MODE;
    return account;
}

std::string DrawPublicCode()
{
    // players type it, so there is neither 0 nor O, neither 1 nor I
    constexpr std::string_view signs = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    // 32 signs in 8 places make 32^8 codes, about 1.1 trillion, so a clash is rare but possible.
    std::string code(8, ' ');
    for (char& sign : code)
        sign = signs[std::size_t(Lib::Engine::Random::Int(0, signs.size()))];
    return code;
}

// EnterCurrentLap replaces account.Pass, tasks and points included, so tasks that have ended must
// be closed before it runs.
void CatchUp(Account& account)
{
    // their points may still earn rewards of the last lap
    CloseEndedTasks(account);
    EnterCurrentLap(account);
    KeepProgress(account);
}

static const StartClassesConfig::StartClass& KitOf(const StartClassesConfig& kits, std::string_view startClass)
{
    if (startClass == "melee")
        return kits.MeleeClass;
    if (startClass == "mage")
        return kits.MageClass;
    if (startClass == "range")
        return kits.RangeClass;
    throw Refusal("There is no such start class.");
}

void FinishRegistration(Account& account, std::string_view startClass, const CharacterProfile& profile)
{
    if (account.IsRegistered())
        return;

    auto& kits = *GameOf(account).StartClassesConfig;
    // An unknown start class and a bad profile are both refused before anything is given.
    auto& kit = KitOf(kits, startClass);
    SetProfile(account, profile);

    // The argument of value_or is evaluated even when a class is already worn, so AddClass runs
    // for each class of the kit while the first one stays worn. With A and B, both are added and A
    // is worn.
    for (auto& playerClass : kit.PlayerClasses)
        account.Worn.Class = account.Worn.Class.value_or(AddClass(account, *playerClass).Id);
    Wear(account, AddItem(account, *kit.HeadItemConfig));
    Wear(account, AddItem(account, *kit.BodyItemConfig));
    Wear(account, AddItem(account, *kit.LegsItemConfig));
    // These amounts are set, not added to what the account had. Sum with one argument only clamps
    // the value to the range from 0 to INT32_MAX.
    account.LootPoints = Sum(kit.LootPoints);
    account.Soft = Sum(kits.StartSoftCurrency);
    account.Hard = Sum(kits.StartHardCurrency);
}

std::int64_t CountCharacters(std::string_view text)
{
    // Bytes of the form 10xxxxxx continue a character and aren't counted. "é" is C3 A9; A9 & C0
    // gives 80, so the two bytes count as one.
    return std::ranges::count_if(text, [](char byte) { return (byte & 0xc0) != 0x80; });
}

static bool IsFitName(std::string_view name)
{

    unsigned char before = 0;
    for (char sign : name)
    {
        // Where char is signed, bytes from 0x80 up would be negative and pass for control
        // characters below 0x20.
        const auto byte = static_cast<unsigned char>(sign);
        // Refuses control characters: those below 0x20, DEL, and U+0080 to U+009F, which UTF-8
        // writes as C2 followed by 80 to 9F. C2 85 is refused, while C2 A0, the no-break space,
        // passes.
        if (byte < 0x20 || byte == 0x7f || (before == 0xc2 && byte < 0xa0))
            return false;

        before = byte;
    }
    return CountCharacters(name) <= MaxNameLength;
}

void SetProfile(Account& account, const CharacterProfile& profile)
{
    // Checked before the assignment, so a refused profile leaves the old one in place.
    if (!profile.IsValid() || !IsFitName(profile.Name))
        throw Refusal("The profile isn't valid.");
    account.Profile = profile;
}

void CountLogin(Account& account, std::string_view build)
{
    account.Build = build;
    account.LastLoginAt = Now();
    Count<LoginsEvent>(account, 1);
}

Models::AccountInfoResult ViewAccount(const Account& account, Mechanic::Matching::Model::MetaMatchingState state)
{
    // GeoLocation is always the default region, whatever region the account itself has.
    return {.Uuid = account.Uuid.ToString(),
            .IsDeveloper = account.IsDeveloper,
            .RegisterStatus = account.IsRegistered() ? RegisterStatus::Completed : RegisterStatus::InProgress,
            .Status = state,
            .MetaData = account.Profile,
            .Flags = account.Flags,
            .GeoLocation = std::string(DefaultRegion),
            .Scenario = account.GameMode,
            .IsOrganic = true,
            .Region = account.Region,
            .PublicCode = account.PublicCode};
}

Models::ViewPlayerResult ViewPlayer(const Account& account)
{
    auto& overall = LadderOf(account, OverallLadder);
    // The highest points come before the current ones; the values are matched to the record by
    // position.
    return {ViewEquipment(account), overall.MaxPoints, overall.Points, account.Profile};
}

}
