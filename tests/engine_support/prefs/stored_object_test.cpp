#include "engine_support/prefs/keystash_object_storage.h"
#include "engine_support/prefs/storable_per_guid_keystash_singleton.h"

#include "core/basis/process_services.h"
#include "engine/describe/type_builder.h"
#include "tests/engine_support/prefs/stored_settings.h"
#include "tests/support/recorded_log.h"

using namespace Lib::Engine;
using namespace Lib::Engine::Prefs;
using Lib::Basis::ProcessServices;

namespace
{

struct Token : StorablePerGuidKeystashSingleton<Token>
{
    static constexpr const char* KeystashKey = "Token";
    std::string Secret;

    static void Describe(TypeBuilder<Token>& type);
};

void Token::Describe(TypeBuilder<Token>& type) { type.Define<UserStamps>({FIELD(Secret)}); }

struct Profile
{
    std::string Name = "nobody";
    int Level = 1;

    static void Describe(TypeBuilder<Profile>& type);
};

void Profile::Describe(TypeBuilder<Profile>& type) { type.Define({FIELD(Name), FIELD(Level)}); }

class StoredObjects : public testing::Test
{
protected:
    StoredObjects()
    {
        Types().Add<Prefs::UserStamps>();
        Types().Add<Token>();
        Types().Add<Profile>();
        Types().Seal();
        ProcessServices::Instance().GetInstallGuid = [this] { return Install; };
        ProcessServices::Instance().GetMetaServerCredentials = [this] { return Server; };
    }
    ~StoredObjects() override
    {
        Token::ClearAll();
        ProcessServices::Instance() = {};
    }

    StoredSettings Settings;
    Guid Install = Guid::Parse("00000000-0000-0000-0000-00000000000a");
    Lib::Basis::MetaServerCredentials Server{"10.0.0.1", 3000};
};

}

TEST_F(StoredObjects, KeepOneValue)
{
    KeystashObjectStorage<Profile> storage("Profile", [] { return Profile{"new", 2}; });
    EXPECT_TRUE(storage.IsEmpty());
    EXPECT_EQ(storage.Load().Name, "new");
    {
        auto scope = storage.ToAutoSaveScope();
        scope.Data.Level = 7;
    }
    Settings.Reopen();
    EXPECT_EQ(storage.Load().Level, 7);
    EXPECT_EQ(storage.Load().Name, "new");

    storage.Delete();
    EXPECT_EQ(storage.Load().Level, 2);

    KeystashObjectStorage<std::int64_t> number("Number");
    EXPECT_EQ(number.Load(), 0);
    number.Save(std::int64_t{1} << 40);
    EXPECT_EQ(number.Load(), std::int64_t{1} << 40);
}

TEST_F(StoredObjects, UnreadableTextsAreLoggedAndStay)
{
    KeystashObjectStorage<Profile> storage("Profile", [] { return Profile{"new", 2}; });
    struct
    {
        std::string Text, Name;
        int Level;
        bool IsLogged = true;
    } cases[] = {
        {R"({"Name":"secret)", "new", 2},
        {R"(["secret"])", "new", 2},
        {R"({"Name":"Ann","Level":"secret"})", "Ann", 1},
        {R"({"Name":"Ann"})", "Ann", 1, false},
        {"", "new", 2, false},
    };
    for (auto& c : cases)
    {
        RecordedLog log;
        SettingsStore::Instance().Set("Profile", c.Text);
        auto profile = storage.Load();
        EXPECT_EQ(profile.Name, c.Name) << c.Text;
        EXPECT_EQ(profile.Level, c.Level) << c.Text;
        EXPECT_EQ(SettingsStore::Instance().Get("Profile", "-"), c.Text);
        EXPECT_EQ(log.Lines().size(), c.IsLogged ? 1 : 0) << c.Text;
        for (auto& line : log.Lines())
            EXPECT_EQ(line.find("secret"), std::string::npos) << line;
    }
}

TEST_F(StoredObjects, EachUserHasItsOwn)
{
    auto save = [](std::string secret) {
        auto token = Token::Instance();
        token->Secret = secret;
        token->Save();
    };
    EXPECT_NE(Token::Instance(), Token::Instance()) << "nothing is stored yet";
    save("a");
    EXPECT_EQ(Token::Instance(), Token::Instance());

    auto first = Install;
    Install = Guid::Parse("00000000-0000-0000-0000-00000000000b");
    EXPECT_EQ(Token::Instance()->Secret, "");
    save("b");
    Server.Port = 4000;
    save("b4000");
    save("b4001");
    Settings.Reopen();
    EXPECT_EQ(SettingsStore::Instance().Get("Token", ""),
              R"([{"InstallGuid":"00000000-0000-0000-0000-00000000000a","MetaServerIp":"10.0.0.1",)"
              R"("MetaServerPort":3000,"Secret":"a"},)"
              R"({"InstallGuid":"00000000-0000-0000-0000-00000000000b","MetaServerIp":"10.0.0.1",)"
              R"("MetaServerPort":3000,"Secret":"b"},)"
              R"({"InstallGuid":"00000000-0000-0000-0000-00000000000b","MetaServerIp":"10.0.0.1",)"
              R"("MetaServerPort":4000,"Secret":"b4001"}])");

    Token::Clear();
    EXPECT_EQ(Token::Instance()->Secret, "");
    Server.Port = 3000;
    EXPECT_EQ(Token::Instance()->Secret, "b");

    // somebody still holds the object of the user before
    auto old = Token::Instance();
    Install = first;
    EXPECT_EQ(Token::Instance()->Secret, "a");
    RecordedLog log;
    old->Secret = "b2";
    old->Save();
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(log.Lines()[0].starts_with("Error: [StorablePerGuidKeystashSingleton]: Trying to save changes of "));
    EXPECT_EQ(Token::Instance()->Secret, "a");
}
