#include "engine/assets/ref.h"

#include "engine/assets/asset.h"
#include "engine/base/error.h"

#include <gtest/gtest.h>

namespace Lib::Engine
{

namespace
{

class IPriced
{
public:
    virtual ~IPriced() = default;
    virtual int Price() const = 0;
};

class Potion : public Asset, public IPriced
{
public:
    int Price() const override { return 5; }
};

class Stone : public Asset
{};

}

TEST(Ref, FindsItsObjectAsClassAndInterfaceUntilItsEnd)
{
    auto potion = std::make_unique<Potion>();
    potion->SetName("Red");
    Ref<Potion> reference = potion.get();
    Ref<Asset> asset = reference;
    Ref<IPriced> priced = asset.As<IPriced>();

    EXPECT_EQ(reference->Text(), "Red (Potion)");
    EXPECT_EQ(priced->Price(), 5);
    EXPECT_EQ(priced, potion.get());
    EXPECT_EQ(asset.As<Potion>(), reference);
    EXPECT_EQ(asset.As<Stone>(), nullptr);
    EXPECT_THROW(asset.Cast<Stone>(), CastError);

    std::unordered_map<Ref<Asset>, int> prices{{asset, 5}};
    potion.reset();
    // the next object takes the same place in the table, but not the reference
    auto stone = std::make_unique<Stone>();

    EXPECT_FALSE(reference);
    EXPECT_EQ(priced, nullptr);
    EXPECT_NE(asset, Ref<Asset>(stone.get()));
    EXPECT_THROW(priced->Price(), NullReferenceError);
    EXPECT_THROW(reference->Price(), NullReferenceError);
    EXPECT_EQ(prices.erase(asset), 1u);
    EXPECT_THROW(Ref<Asset>()->Name(), NullReferenceError);
}

}
