/*
 * Keeps an account's three balances and the daily limit on loot points. Pay and Earn reach a
 * balance through BalanceOf, and Earn also reports soft currency and loot points to the tasks.
 * Only EarnLootPointsWithinCap adds to the day's count; a plain Earn passes it by.
 */
#include "local_meta/rules/wallet.h"

#include "config/meta/battle_pass_events.h"
#include "config/meta/reward_config.h"
#include "local_meta/refusal.h"
#include "local_meta/rules/amounts.h"
#include "local_meta/rules/configs.h"
#include "local_meta/rules/tasks.h"

#include <algorithm>

namespace App::LocalMeta
{

static std::int32_t& BalanceOf(Account& account, CurrencyType currency)
{
    switch (currency)
    {
    case CurrencyType::Soft:
        return account.Soft;
    case CurrencyType::Hard:
        return account.Hard;
    case CurrencyType::Lootpoints:
        return account.LootPoints;
    default:
        throw Refusal("There is no such currency.");
    }
}

static std::int64_t StartOfDay(std::int64_t time) { return time - time % SecondsPerDay; }

static Models::LootpointCap CapAt(const Account& account, std::int64_t now)
{
    // A count from another day reads as 0, so nothing has to reset it at midnight UTC. The last
    // value is the seconds until then: 82800 at time 90000.
    return {GameOf(account).RewardConfig->LootBoxCap, account.LootDay == StartOfDay(now) ? account.LootPointsOfDay : 0,
            Sum(StartOfDay(now) + SecondsPerDay - now)};
}

Models::PlayerCurrencies ViewCurrencies(const Account& account)
{
    return {{.LootPoints = account.LootPoints}, account.Soft, account.Hard};
}

Models::LootpointCap ViewLootpointCap(const Account& account) { return CapAt(account, Now()); }

void Pay(Account& account, CurrencyType currency, std::int64_t amount)
{
    // Must come before BalanceOf, which refuses real money.
    if (currency == CurrencyType::Real)
        return;
    auto& balance = BalanceOf(account, currency);
    if (balance < amount)
        throw Refusal("Not enough currency.");
    balance = Sum(balance, -amount);
}

std::int32_t Earn(Account& account, CurrencyType currency, std::int64_t amount)
{
    auto& balance = BalanceOf(account, currency);
    // Measured on the balance itself, so that the answer and the tasks get what was added, not
    // what was asked for.
    const auto earned = Sum(balance, Sum(amount)) - balance;
    balance += earned;
    if (currency == CurrencyType::Soft)
        Count<Configs::SoftCurrencyAwardedEvent>(account, earned);
    if (currency == CurrencyType::Lootpoints)
        Count<Configs::LootPointsAward>(account, earned);
    return earned;
}

std::int32_t EarnLootPointsWithinCap(Account& account, std::int32_t amount)
{
    // Read once, so that the cap and LootDay can't fall on different days around midnight.
    const auto now = Now();
    const auto cap = CapAt(account, now);
    // With a cap of 100 and 90 already earned today, 25 more give 10.
    const auto earned = Earn(account, CurrencyType::Lootpoints, std::min(amount, cap.Cap - cap.CurrentAmount));
    account.LootDay = StartOfDay(now);
    account.LootPointsOfDay = cap.CurrentAmount + earned;
    return earned;
}

}
