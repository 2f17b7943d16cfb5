#include "app/views/web_image_view.h"

#include "engine/render/png_file.h"
#include "tests/support/program_test.h"
#include "tests/support/scripted_peer.h"

namespace App::Client::Shared::Views
{

using namespace Lib::Engine;

using WebImages = ProgramTest;

TEST_F(WebImages, OnlyTheLatestPictureThatLoadsIsShown)
{
    // "/3" is a picture of that width
    ScriptedPeer peer;
    peer.Rule = [](WebExchange exchange) {
        const int width = exchange.Request.Target.back() - '0';
        exchange.Answer(width ? HttpResponse{.Body = WritePng({width, 1, std::vector<std::uint8_t>(4 * width)})}
                              : HttpResponse{404});
    };
    const Color authored{1, 0, 0, 1};
    auto& node = MakeNode("Picture");
    const auto image = node.AddComponent<Image>();
    image->SetColor(authored);
    const auto view = node.AddComponent<WebImageView>();
    int loads = 0;
    view->Loaded.Add([&] { ++loads; });
    RunFrame(0);

    const std::pair<std::vector<const char*>, int> cases[] = {{{"2", "3"}, 3}, {{"0"}, 0}, {{"4"}, 4}};
    for (auto& [addresses, width] : cases)
    {
        loads = 0;
        for (auto* address : addresses)
            view->SetURL(peer.Url() + address);
        RunUntil([&] { return image->GetColor() != Color{0, 0, 0, 1}; });

        EXPECT_EQ(image->GetSprite() ? image->GetSprite()->OnTexture().Image->Width() : 0, width);
        EXPECT_EQ(image->GetColor(), width ? Color::White() : authored);
        EXPECT_EQ(loads, width ? 1 : 0);
    }
    DestroyAllScenes();
    WebData::WebData::StaticInit();
}

}
