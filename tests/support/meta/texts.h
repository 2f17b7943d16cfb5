/*
 * Declares the overloads of TextOf from which the recording templates of the test's MetaServices
 * choose by type. A state or message without a fitting overload can't go through those templates,
 * so a newly recorded type starts with a line here.
 */
#pragma once

#include "tests/support/meta/meta_services.h"

// States and messages in one line each.
namespace Mechanic::Meta::Testing
{

// The texts hold the content only; RecordState and RecordMessage put the kind and the name in
// front.
std::string TextOf(const States::PlayerProfileState& state);
std::string TextOf(const States::InventoryState& state);
std::string TextOf(const States::CurrencyState& state);
std::string TextOf(const States::OffersState& state);
std::string TextOf(const States::PlayerStoreState& state);
std::string TextOf(const States::LeagueState& state);
std::string TextOf(const States::MatchingInfoState& state);
std::string TextOf(const States::BattlePassState& state);
std::string TextOf(const States::LeaderboardState& state);
std::string TextOf(const States::MicroLeagueState& state);
std::string TextOf(const States::FriendsState& state);
std::string TextOf(const States::SquadState& state);
// Takes the common base of the squad's events and finds the actual kind at run time, so a new kind
// needs no overload.
std::string TextOf(const States::SquadEvent& event);
std::string TextOf(const States::AdsMegacrateState& state);
std::string TextOf(const Pushes::ChatMessageEvent& message);

std::string TextOf(const Matching::Messages::TransitionMessage& message);
std::string TextOf(const Inventory::Impl::Client::Messages::LevelUpClassSuccessMessage& message);
std::string TextOf(const Store::Impl::Client::LootBoxPurchasedMessage& message);
std::string TextOf(const BattlePass::Messages::BattlePassRewardReceivedMessage& message);
std::string TextOf(const League::Messages::LeagueRewardReceivedMessage& message);
std::string TextOf(const League::Messages::LeagueCrateRewardReceivedMessage& message);
std::string TextOf(const League::Messages::LeagueRewardFailedMessage& message);

}
