#include "engine_support/web_data/web_data.h"

#include "core/basis/hash_utils.h"
#include "engine/render/jpeg_file.h"
#include "engine/render/png_file.h"
#include "tests/engine_support/downloads/delivery_test.h"

namespace Lib::Engine::WebData
{

namespace
{

std::string Png(int width) { return WritePng({width, 1, std::vector<std::uint8_t>(4 * width)}); }

class WebImageDelivery : public DeliveryTest
{
protected:
    WebImageDelivery()
    {
        _serve = [this](WebExchange exchange) {
            ++_requests;
            exchange.Answer(_answer);
        };
    }

    ~WebImageDelivery() override { WebData::StaticInit(); }

    Ref<Sprite> Await(const ImageLoadHandle& handle)
    {
        auto result = std::make_shared<Ref<Sprite>>();
        const auto waiting = RunTask([result, task = handle.Task()]() -> Task<> { *result = co_await task; });
        EXPECT_TRUE(RunUntil([&] { return waiting.IsDone(); }));
        return *result;
    }

    static Files::Path StoredFile(const std::string& url)
    {
        return CurrentFolders().PersistentData / "web_images" / Basis::SHA1AsHexString(url);
    }

    HttpResponse _answer{.Body = Png(3)};
    int _requests = 0;
};

}

TEST_F(WebImageDelivery, TakesAndStoresOnlyPictures)
{
    const auto local = _folders.Root / "secret.png";
    Files::WriteWhole(local, Png(3));
    const struct
    {
        std::string Url;
        HttpResponse Answer;
        int Width;
    } cases[] = {
        {Url("png"), {.Body = Png(3)}, 3},
        {Url("jpeg"), {.Body = WriteJpeg({2, 1, std::vector<Color32>(2)})}, 2},
        {Url("missing"), {404, {}, Png(3)}, 0},
        {Url("login"), {.Body = "<html>"}, 0},
        {Url("empty"), {}, 0},
        {Url("wide"), {.Body = Png(4097)}, 0},
        {"file://" + local.string(), {}, 0},
        {Url("moved"), {302, {{"Location", "file://" + local.string()}}}, 0},
    };
    for (auto& c : cases)
    {
        _answer = c.Answer;
        const auto sprite = Await(*WebData::LoadImageAsync(c.Url));
        EXPECT_EQ(sprite ? sprite->Image->Width() : 0, c.Width) << c.Url;
        EXPECT_EQ(Files::Exists(StoredFile(c.Url)), c.Width > 0) << c.Url;
    }
}

TEST_F(WebImageDelivery, SharesASpriteAndFetchesAgainOnlyWhatIsDamaged)
{
    const auto url = Url("face");
    const auto first = WebData::LoadImageAsync(url), second = WebData::LoadImageAsync(url);
    const auto sprite = Await(*first);
    first->Dispose();
    first->Dispose();
    EXPECT_TRUE(sprite && Await(*second) == sprite);
    second->Dispose();
    EXPECT_FALSE(sprite);

    const auto stored = WebData::LoadImageAsync(url);
    EXPECT_TRUE(Await(*stored));
    EXPECT_EQ(_requests, 1);
    stored->Dispose();

    Files::WriteWhole(StoredFile(url), Png(3).substr(0, 20));
    EXPECT_TRUE(Await(*WebData::LoadImageAsync(url)));
    EXPECT_EQ(_requests, 2);
}

}
