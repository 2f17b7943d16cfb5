#pragma once

#include "engine/base/date_time.h"
#include "engine/ui/graphics/image.h"
#include "engine_support/web_data/web_data.h"
#include "ui/views/a_single_component_view.h"
#include "ui/views/i_initializable.h"

namespace App::Client::Shared::Views
{

// Shows the picture of a web address in its node's image, and holds it while it is on. Without an address, and when the
// picture can't be had, the image looks as it was authored.
class WebImageView final : public Lib::Engine::UI::View::ASingleComponentView<Lib::Engine::Image>,
                           public Lib::Engine::UI::IInitializable<std::string>
{
public:
    Lib::Engine::EventList<> Loaded;

    Lib::Engine::TimeSpan LastLoadedIn() const { return _lastLoadedIn; }

    const std::string& URL() const { return _url; }
    void SetURL(std::string url);
    void Init(const std::string& url) override { SetURL(url); }

    // in place of the address and of the authored look
    void SetSprite(Lib::Engine::Ref<Lib::Engine::Sprite> sprite, std::optional<Lib::Engine::Color> color = {});

    static void Describe(Lib::Engine::TypeBuilder<WebImageView>& type);

private:
    struct Look
    {
        Lib::Engine::Color Color;
        Lib::Engine::Ref<Lib::Engine::Sprite> Sprite;
    };

    void OnCreated() override { DefaultLook(); }
    void OnStarted() override { Load(); }
    void OnEnabled() override;
    void OnDisabled() override { Release(); }

    Look& DefaultLook();
    void Show(const Look& look, bool isLoading);
    void Load();
    void Release();
    static Lib::Engine::Task<> ShowWhenLoaded(Lib::Engine::Ref<WebImageView> self,
                                              std::shared_ptr<Lib::Engine::WebData::ImageLoadHandle> handle);

    Lib::Engine::Ref<Lib::Engine::SceneNode> _loadIndicator;
    Lib::Engine::Color _loadingColor{0, 0, 0, 1};
    std::string _url;

    std::optional<Look> _defaultLook;
    std::shared_ptr<Lib::Engine::WebData::ImageLoadHandle> _handle;
    Lib::Engine::TimeSpan _lastLoadedIn;
};

}
