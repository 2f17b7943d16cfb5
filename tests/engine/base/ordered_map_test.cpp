/*
 * Checks the map that remembers the order of adding, and the checked forms of access, cast and
 * dereference, which throw where the bare operators would have undefined behaviour. The map is
 * also run against std::map under many random changes.
 */
#include "engine/base/checked.h"
#include "engine/base/ordered_map.h"
#include "engine/base/random.h"

#include <gtest/gtest.h>
#include <map>
#include <memory>

namespace Lib::Engine
{

TEST(Map, KeepsTheOrderOfAdding)
{
    Map<std::string, int> map{{"b", 1}, {"a", 2}, {"c", 3}};
    // Setting a present key keeps its place. Key a is removed and added anew, so it moves to the
    // end, with its value starting at 0 before the increment: "b4c3a1".
    map.Set("b", 4);
    map.Remove("a");
    map.GetOrAdd("a")++;

    std::string walked;
    for (auto& [key, value] : map)
        walked += key + std::to_string(value);
    EXPECT_EQ(walked, "b4c3a1");

    EXPECT_THROW(map.Add("c", 0), ArgumentError);
    EXPECT_THROW(map.At("x"), KeyNotFoundError);
    EXPECT_THROW(map.EntryAt(3), IndexError);
    EXPECT_FALSE(map.Remove("x"));
}

TEST(Map, FindsEverythingAfterManyChanges)
{
    Map<int, int> map;
    std::map<int, int> expected;
    RandomStream random(7);
    for (int i = 0; i < 20000; i++)
    {
        // multiples of a power of two would fall together in a careless table
        int key = random.Next(0, 300) * 1024;
        // About half of the steps remove, over only 300 keys, so slots are freed and filled again
        // many times. Remove() must also tell rightly whether the key was there.
        if (random.Next(0, 2) == 0)
            map.Set(key, i), expected[key] = i;
        else
            EXPECT_EQ(map.Remove(key), expected.erase(key) == 1);
    }
    ASSERT_EQ(map.Count(), expected.size());
    for (int key = 0; key < 300 * 1024; key += 1024)
    {
        // Goes through every possible key, so removed ones must be missing too.
        auto found = expected.find(key);
        const int* value = map.Find(key);
        ASSERT_EQ(value != nullptr, found != expected.end()) << key;
        if (value)
            EXPECT_EQ(*value, found->second);
    }
}

struct Shape
{
    // A virtual member is needed for the real type of an object to be found at run time.
    virtual ~Shape() = default;
};
struct Circle : Shape
{};

TEST(Checked, FailsWhereBareOperatorsWouldBeUndefined)
{
    std::vector<int> list{1, 2};
    EXPECT_EQ(At(list, 1), 2);
    EXPECT_THROW(At(list, 2), IndexError);
    EXPECT_THROW(At(list, -1), IndexError);

    std::map<std::string, int> map{{"a", 1}};
    EXPECT_EQ(At(map, "a"), 1);
    EXPECT_THROW(At(map, "b"), KeyNotFoundError);

    Map<std::string, std::unique_ptr<int>> moved;
    moved.Add("a", std::make_unique<int>(5));
    auto target = std::move(moved);
    EXPECT_EQ(Deref(At(target, "a")), 5);
    // A map that was moved from must be empty and still usable for lookups.
    EXPECT_FALSE(moved.Contains("a"));
    EXPECT_THROW(Deref(std::unique_ptr<int>()), NullReferenceError);

    Circle circle;
    Shape shape;
    EXPECT_EQ(&CastTo<Circle>(static_cast<Shape&>(circle)), &circle);
    // A null pointer passes through the cast, while an object of the wrong type throws.
    EXPECT_EQ(CastTo<Circle>(static_cast<Shape*>(nullptr)), nullptr);
    try
    {
        CastTo<Circle>(shape);
        FAIL();
    }
    catch (const CastError& error)
    {
        EXPECT_EQ(error.Message(), "Cannot cast Shape to Circle.");
    }
}

}
