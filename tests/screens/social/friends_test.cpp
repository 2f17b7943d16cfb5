#include "screens/social/friends/friends_model.h"

#include <gtest/gtest.h>

namespace App::Client::Meta::Views::Friends
{

using enum Mechanic::Friends::Model::PlayerStatus;

// Each contact is a letter with what he is doing; a capital is in a squad.
TEST(ContactRows, WhoCanBeJoinedSoonestComesFirst)
{
    const std::map<char, Mechanic::Friends::Model::PlayerStatus> statuses = {
        {'-', Offline}, {'r', Ready}, {'o', Online}, {'g', InGroup}, {'q', InQueue}, {'b', InBattle}};
    const struct
    {
        std::string Contacts, Rows;
    } cases[] = {
        {"a- br co dg eq fb", "fb eq dg co br a-"},
        {"ao bo cb do", "cb ao bo do"},       // equals keep their order
        {"Ao Br C- Db Eq", "Db Ag Bg Eg C-"}, // a squad counts, unless he is away or fighting
    };
    for (auto& [contacts, expected] : cases)
    {
        FriendsState state;
        for (std::size_t i = 0; i < contacts.size(); i += 3)
        {
            auto& contact = state.Contacts.emplace_back();
            contact.Name = contacts[i];
            contact.Status = statuses.at(contacts[i + 1]);
            contact.IsInSquad = std::isupper(contacts[i]) != 0;
        }
        std::string rows;
        for (auto& row : RowsOf(state))
            rows += (rows.empty() ? "" : " ") + row.PlayerName +
                    std::ranges::find(statuses, row.Status, &decltype(statuses)::value_type::second)->first;
        EXPECT_EQ(rows, expected);
    }
}

}
