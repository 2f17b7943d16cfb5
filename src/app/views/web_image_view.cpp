/*
 * Loads the picture of an address into an image and falls back on a default look. SetURL loads at
 * once only when the view has started and is on; otherwise OnStarted or OnEnabled does it later.
 * Load starts ShowWhenLoaded, which goes on only while its handle is still the current one.
 */
#include "app/views/web_image_view.h"

#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"

namespace App::Client::Shared::Views
{

using namespace Lib::Engine;

void WebImageView::SetURL(std::string url)
{
    if (url == _url)
        return;

    _url = std::move(url);
    if (HasStarted() && IsOn())
        Load();
}

void WebImageView::SetSprite(Ref<Sprite> sprite, std::optional<Color> color)
{
    // Replaces the fallback too, so a later load that fails shows this sprite. Without a colour
    // the former one stays.
    DefaultLook() = {color.value_or(DefaultLook().Color), sprite};
    // SetURL skips an address equal to the stored one, so without this the former picture couldn't
    // be asked for again.
    _url.clear();
    Release();
    Show(DefaultLook(), false);
}

void WebImageView::OnEnabled()
{
    // Before the start it is OnStarted that loads; loading here as well would do it twice.
    if (HasStarted())
        Load();
}

WebImageView::Look& WebImageView::DefaultLook()
{
    // Read on first use, before Show changes the image.
    if (!_defaultLook)
        _defaultLook = {GetComponent().GetColor(), GetComponent().GetSprite()};
    return *_defaultLook;
}

void WebImageView::Show(const Look& look, bool isLoading)
{
    GetComponent().SetColor(look.Color);
    GetComponent().SetSprite(look.Sprite);
    if (_loadIndicator)
        _loadIndicator->SetActive(isLoading);
}

void WebImageView::Release()
{
    if (auto handle = std::exchange(_handle, nullptr))
        handle->Dispose();
}

void WebImageView::Load()
{
    Release();
    // An address of nothing but blanks counts as none.
    if (_url.find_first_not_of(" \t\r\n") == std::string::npos)
        return Show(DefaultLook(), false);

    Show({_loadingColor, nullptr}, true);
    _handle = WebData::WebData::LoadImageAsync(_url);
    ShowWhenLoaded(this, _handle).Forget();
}

Task<> WebImageView::ShowWhenLoaded(Ref<WebImageView> self, std::shared_ptr<WebData::ImageLoadHandle> handle)
{
    const auto start = Clock::RealNow();
    const auto load = handle->Task();
    co_await load.Ended();
    // The view may be gone, switched off or on another address by now, and a late picture mustn't
    // replace the newer one.
    if (!self || self->_handle != handle)
        co_return;

    // first, so that it also stands after a load that ends with an error
    self->Show(self->DefaultLook(), false);
    const auto sprite = co_await load;
    if (!sprite)
        co_return;

    self->_lastLoadedIn = TimeSpan::FromSeconds(Clock::RealNow() - start);
    self->Show({Color::White(), sprite}, false);
    self->Loaded.Raise();
}

void WebImageView::Describe(TypeBuilder<WebImageView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_loadIndicator), FIELD(_loadingColor), FIELD(_url)});
    type.Needs<Image>();
}

}
