#include "engine/base/error.h"
#include "engine/base/vectors.h"
#include "engine/describe/members.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/values.h"

#include <gtest/gtest.h>

using namespace Lib::Engine;

namespace Shrines
{

enum class Mood : std::uint8_t
{
    Calm,
    Angry = 5
};
void Describe(EnumBuilder<Mood>& values) { values.Define({VALUE(Calm), VALUE(Angry, "angry")}); }

struct Holy
{
    static void Describe(TypeBuilder<Holy>& type) { type.Define({}); }
};

class IOffering
{
public:
    virtual ~IOffering() = default;
    virtual int Worth() const = 0;
    static void Describe(TypeBuilder<IOffering>& type) { type.Define({}); }
};

class Coins : public IOffering
{
public:
    int Amount = 1;
    int Worth() const override { return Amount; }
    static void Describe(TypeBuilder<Coins>& type) { type.Define<IOffering>({FIELD(Amount)}); }
};

class Building
{
public:
    virtual ~Building() = default;
    int Height = 3;
    static void Describe(TypeBuilder<Building>& type);

    int Secret() const { return _secret; }
    void Grow(int by) { Height += by; }

private:
    int _secret = 7;
};

void Building::Describe(TypeBuilder<Building>& type)
{
    type.Define({FIELD(Height), FIELD(_secret)});
    type.Operations({OPERATION(Grow)});
}

class Shrine : public Building, public IOffering
{
public:
    Mood Temper = Mood::Calm;
    std::vector<std::unique_ptr<IOffering>> Offerings;
    std::optional<std::string> Title = "none";
    Vector2 Place{1, 2};
    Shrine* Neighbour = nullptr;
    std::shared_ptr<IOffering> Gift;
    int Cache = 0;
    int Rung = 0;

    int Worth() const override { return 100; }
    float Speed() const { return _speed; }
    void SetSpeed(float speed) { _speed = speed; }
    void Ring() { ++Rung; }

    static void Describe(TypeBuilder<Shrine>& type);

private:
    float _speed = 1;
};

void Shrine::Describe(TypeBuilder<Shrine>& type)
{
    type.Define<Building, IOffering, Holy>({
        FIELD(Temper),
        FIELD(Offerings),
        FIELD(Title),
        FIELD(Place),
        FIELD(Neighbour),
        FIELD(Gift),
        FIELD(Cache, .Stored = false),
        PROPERTY(Speed),
        PROPERTY(Worth),
    });
    type.Operations({OPERATION(Ring)});
}

template <class T>
struct Parameter
{
    T Value{};
    static void Describe(TypeBuilder<Parameter>& type) { type.Define({FIELD(Value)}); }
};

void RegisterTypes()
{
    auto& types = Types();
    types.Add<Shrine>(); // before its bases: the order is free
    types.Add<Holy>();
    types.Add<IOffering>();
    types.Add<Coins>();
    types.Add<Building>();
    types.Add<Parameter<std::string>>();
    types.Seal();
}

}

using namespace Shrines;

class DescribeTest : public testing::Test
{
protected:
    static void SetUpTestSuite() { RegisterTypes(); }
};

TEST_F(DescribeTest, NamesAndAncestors)
{
    auto& shrine = TypeOf<Shrine>();
    EXPECT_EQ(shrine.FullName, "Shrines.Shrine");
    EXPECT_EQ(Types().Find("Shrine"), &shrine);
    EXPECT_EQ(Types().Find("Shrines.Shrine"), &shrine);
    EXPECT_EQ(TypeOf<Parameter<std::string>>().Name, "Parameter<string>");

    EXPECT_EQ(shrine.DistanceTo(TypeOf<Holy>()), 1);
    EXPECT_EQ(shrine.DistanceTo(TypeOf<IOffering>()), 1);
    EXPECT_EQ(shrine.DistanceTo(TypeOf<Coins>()), -1);

    Shrine object;
    IOffering& offering = object;
    EXPECT_EQ(&TypeOf(offering), &shrine);
    auto whole = Resolve(&offering, *TypeOf<IOffering>().Type);
    EXPECT_EQ(whole.Object, &object);
    EXPECT_EQ(Cast(whole, TypeOf<IOffering>()), &offering);
    EXPECT_EQ(Cast(whole, TypeOf<Holy>()), nullptr); // a mark has no place in the object
}

TEST_F(DescribeTest, CopiesAreDeepAndLeaveOutWhatIsNotStored)
{
    Shrine shrine;
    shrine.Height = 9;
    shrine.Title.reset();
    shrine.Neighbour = &shrine;
    shrine.Cache = 1;
    shrine.Offerings.push_back(std::make_unique<Coins>());
    shrine.Offerings.push_back(nullptr);
    static_cast<Coins&>(*shrine.Offerings[0]).Amount = 40;
    Coins shared;
    shrine.Gift = std::shared_ptr<IOffering>(std::shared_ptr<void>(), &shared);

    Shrine copy;
    copy.Cache = 2;
    auto& type = *TypeOf<Shrine>().Type;
    EXPECT_FALSE(EqualValues(&copy, &shrine, type));
    CopyValue(&copy, &shrine, type);
    EXPECT_TRUE(EqualValues(&copy, &shrine, type));
    EXPECT_EQ(copy.Height, 9);
    EXPECT_EQ(copy.Title, std::nullopt);
    EXPECT_EQ(copy.Neighbour, &shrine);
    EXPECT_EQ(copy.Cache, 2);
    EXPECT_EQ(copy.Gift.get(), &shared);
    ASSERT_EQ(copy.Offerings.size(), 2u);
    EXPECT_NE(copy.Offerings[0], shrine.Offerings[0]);
    EXPECT_EQ(copy.Offerings[0]->Worth(), 40);

    static_cast<Coins&>(*copy.Offerings[0]).Amount = 41;
    EXPECT_FALSE(EqualValues(&copy, &shrine, type));

    int references = 0;
    VisitReferences(&copy, type, [&](void*, const TypeInfo&) { ++references; });
    EXPECT_EQ(references, 2);
}

TEST_F(DescribeTest, MembersAreFoundByNameAndReach)
{
    Shrine shrine;
    struct
    {
        const char* Name;
        bool Public, NonPublic, Writable;
    } cases[] = {
        {"Temper", true, true, true},   //
        {"Speed", true, true, true},    //
        {"Worth", true, true, false},   //
        {"Height", false, true, true},  // a base's member
        {"_secret", false, true, true}, //
        {"Depth", false, false, false},
    };
    for (auto& c : cases)
    {
        EXPECT_EQ(FindMember(shrine, c.Name).has_value(), c.Public) << c.Name;
        auto member = FindMember(shrine, c.Name, Reach::NonPublic);
        ASSERT_EQ(member.has_value(), c.NonPublic) << c.Name;
        if (member)
            EXPECT_EQ(member->IsWritable(), c.Writable) << c.Name;
    }

    FindMember(shrine, "Speed")->Set(4.f);
    EXPECT_EQ(shrine.Speed(), 4);
    EXPECT_EQ(FindMember(shrine, "Speed")->Read().As<float>()[0], 4);
    FindMember(shrine, "_secret", Reach::NonPublic)->Set(8);
    EXPECT_EQ(shrine.Secret(), 8);
    EXPECT_THROW(FindMember(shrine, "Speed")->Get<int>(), CastError);
    EXPECT_THROW(FindMember(shrine, "Worth")->Set(1), InvalidOperationError);
}

TEST_F(DescribeTest, OperationsAreCalledByName)
{
    Shrine shrine;
    IOffering& offering = shrine;
    FindOperation(offering, "Ring")->Call();
    FindOperation(offering, "Ring")->Call(Value::Of(3)); // not wanted, ignored
    FindOperation(offering, "Grow")->Call(Value::Of(3));
    EXPECT_EQ(shrine.Rung, 2);
    EXPECT_EQ(shrine.Height, 6);
    EXPECT_THROW(FindOperation(offering, "Grow")->Call(Value::Of(3.f)), CastError);
    EXPECT_FALSE(FindOperation(offering, "Fall"));
}

namespace Faulty
{

struct Unknown
{};

struct Root
{
    int Id = 0;
    static void Describe(TypeBuilder<Root>& type) { type.Define({FIELD(Id, .Key = 0)}); }
};

struct Leaf : Root
{
    std::vector<bool> Flags;
    Unknown* Other = nullptr;
    int A = 0, B = 0;

    static void Describe(TypeBuilder<Leaf>& type)
    {
        type.Define<Root, Unknown>({FIELD(Flags), FIELD(Other), FIELD(A, .Key = 0), FIELD(B, .Json = "Id"), FIELD(B)});
    }
};

}

TEST_F(DescribeTest, SealingListsAllMistakes)
{
    TypeTable types;
    types.Add<Faulty::Root>();
    types.Add<Faulty::Leaf>();
    try
    {
        types.Seal();
        FAIL();
    }
    catch (const InvalidOperationError& error)
    {
        EXPECT_EQ(error.Message(), "The type table has mistakes:\n"
                                   "Faulty.Leaf: a base of Faulty.Leaf is not described\n"
                                   "Faulty.Leaf.Flags: its type is not described\n"
                                   "Faulty.Leaf.Other: its type, or a part of it, is not described\n"
                                   "Faulty.Leaf.B: described twice\n"
                                   "Faulty.Leaf.A: a second member with key 0\n"
                                   "Faulty.Leaf.B: a second member with this name in files");
    }
}
