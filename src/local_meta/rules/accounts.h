#pragma once

#include "local_meta/account.h"
#include "net/meta/protocol/account_api.h"

// The rules are plain functions over an account. A request is served so:
//
//   load a copy, CatchUp, call one rule, store the copy if it differs
//
// A rule that throws a Refusal may leave the copy half changed.
namespace App::LocalMeta
{

inline constexpr std::string_view DefaultRegion = "local";

// Not yet registered. Its public code is drawn: the caller draws again while it is taken.
Account NewAccount(std::string region);
std::string DrawPublicCode();

// Books what the calendar has brought since the last request.
void CatchUp(Account& account);

// Gives the start kit. A second one changes nothing.
void FinishRegistration(Account& account, std::string_view startClass,
                        const Mechanic::Profile::Model::CharacterProfile& profile);
void SetProfile(Account& account, const Mechanic::Profile::Model::CharacterProfile& profile);
void CountLogin(Account& account, std::string_view build);

// of UTF-8, as all texts that come from JSON
std::int64_t CountCharacters(std::string_view text);

Models::AccountInfoResult ViewAccount(const Account& account, Mechanic::Matching::Model::MetaMatchingState state);
// as others see him
Models::ViewPlayerResult ViewPlayer(const Account& account);

}
