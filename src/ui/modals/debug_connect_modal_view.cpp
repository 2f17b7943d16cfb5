#include "ui/modals/debug_connect_modal_view.h"

#include "config/app_settings/app_settings.h"
#include "config/app_settings/servers.h"
#include "core/bus/league_clear_last_seen_points_message.h"
#include "core/bus/message_pub_sub.h"
#include "core/bus/reset_purchase_data_message.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/scene/copying.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/text_label.h"
#include "engine_support/prefs/player_preference.h"
#include "ui/i_ui_host.h"
#include "ui/modals/message_views.h"

#include <malloc.h>

#include <charconv>

namespace Lib::Engine::UI::ModalWindows
{

using App::Servers;
using App::Settings::AppSettings;

namespace
{

constexpr std::size_t debugAllocationSize = 10 * 1024 * 1024;

struct Address
{
    std::string Host;
    std::uint32_t Port;
};

// digits only
std::optional<std::uint32_t> NumberUpTo(std::uint32_t limit, std::string_view text)
{
    std::uint32_t number = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
    return error == std::errc() && end == text.end() && number <= limit ? std::optional(number) : std::nullopt;
}

Prefs::PlayerPreference<std::string> StoredServerAddress()
{
    return {DebugConnectModalView::SERVER_ADDRESS_KEY, Format("{0}:{1}", Servers::DEV_IP_EX(), Servers::DEFAULT_PORT)};
}

Prefs::PlayerPreference<std::string> StoredMetaAddress()
{
    return {DebugConnectModalView::LOCAL_META_ADDRESS_KEY,
            Format("{0}:{1}", Servers::LOCAL_IP_EX, Servers::LOCAL_META_PORT)};
}

Address PartsOf(std::string_view validAddress)
{
    const auto parts = Split(Trim(validAddress), ':');
    return {std::string(parts.front()), ParseInt<std::uint32_t>(At(parts, 1))};
}

// what this device has already shown its player
void ForgetWhatWasSeen()
{
    Basis::MessagePubSub::Instance().Publish<Mechanic::LeagueClearLastSeenPointsMessage>({});
    Basis::MessagePubSub::Instance().Publish<App::Client::Meta::Views::MetaStore::ResetPurchaseDataMessage>({});
}

}

EventList<>& DebugConnectModalView::OnUpdateText()
{
    static EventList<> event;
    return event;
}

void DebugConnectModalView::InitGuid(Guid guid)
{
    _guid = guid.ToString();
    OnUpdateText().Raise();
}

void DebugConnectModalView::InitProfileId(std::string uuid, bool isDeveloper)
{
    _profileId = std::move(uuid);
    IsDeveloper = isDeveloper;
    OnUpdateText().Raise();
}

bool DebugConnectModalView::IsValidAddress(std::string_view text)
{
    const auto parts = Split(Trim(text), ':');
    return parts.size() == 2 && IsIpValid(parts[0]) && IsPortValid(parts[1]);
}

bool DebugConnectModalView::IsIpValid(std::string_view text)
{
    const auto parts = Split(text, '.');
    return parts.size() == 4 && std::ranges::all_of(parts, [](auto part) { return NumberUpTo(255, part).has_value(); });
}

bool DebugConnectModalView::IsPortValid(std::string_view text) { return NumberUpTo(65535, text).value_or(0) > 0; }

void DebugConnectModalView::OnCreated()
{
    using Self = DebugConnectModalView;
    ServerAddress->OnValueChanged().Add({this, &Self::OnServerAddressChanged});
    LocalMetaAddress->OnValueChanged().Add({this, &Self::OnMetaLocalAddressChanged});
    ConnectToCustom->OnClick().Add({this, &Self::OnConnectToCustom});
    ConnectToLocalMeta->OnClick().Add({this, &Self::OnConnectToLocalMeta});
    ConnectToDefault->OnClick().Add({this, &Self::OnConnectToDefault});
    Close->OnClick().Add({this, &Self::OnClose});

    _resetLeagueButton->OnClick().Add(&ForgetWhatWasSeen);
    _openTutorialButton->OnClick().Add({this, &Self::OnOpenTutorial});
    _allocButton->OnClick().Add({this, &Self::MakeDebugAllocation});
    _clearAndGcButton->OnClick().Add({this, &Self::ClearAllocationsAndGc});
    _switchAdsInTestMode->SetValueWithoutEvent(EnableAdsForTestMode);
    _switchAdsInTestMode->OnValueChanged().Add([](bool isOn) { EnableAdsForTestMode = isOn; });

    AddPredefinedServers();
    ShowInfoPanel();
}

void DebugConnectModalView::AddPredefinedServers()
{
    for (auto& server : Servers::MetaServers())
    {
        auto& button = Instantiate(*ConnectToPredefinedBlueprint, ConnectToPredefinedContainer.Get());
        button.Node().FindComponentBelow<TextLabel>(true)->SetCaption(server.Label);
        button.OnClick().Add([self = Ref<DebugConnectModalView>(this), server] {
            self->ConnectToMeta(server.Host, static_cast<std::uint32_t>(server.Port)).Forget();
        });
        button.Node().SetActive(true);
    }
}

void DebugConnectModalView::OnStarted()
{
    ServerAddress->SetContent(StoredServerAddress().Value());
    LocalMetaAddress->SetContent(StoredMetaAddress().Value());
}

void DebugConnectModalView::Show(std::shared_ptr<Setting> setting)
{
    _setting = std::move(setting);
    RectOf(*this).FillParent();
    FadeIn(_fadingAnimationSpeed);
}

Task<> DebugConnectModalView::Hide() { return FadeOut(_fadingAnimationSpeed, {this, &DebugConnectModalView::OnClose}); }

void DebugConnectModalView::OnServerAddressChanged(const std::string& text)
{
    ConnectToCustom->SetInteractable(IsValidAddress(text));
}

void DebugConnectModalView::OnMetaLocalAddressChanged(const std::string& text)
{
    ConnectToLocalMeta->SetInteractable(IsValidAddress(text));
}

void DebugConnectModalView::OnConnectToCustom()
{
    StoredServerAddress().SetValue(ServerAddress->Content());
    const auto [host, port] = PartsOf(ServerAddress->Content());
    Connect(host, port).Forget();
}

void DebugConnectModalView::OnConnectToLocalMeta()
{
    StoredMetaAddress().SetValue(LocalMetaAddress->Content());
    const auto [host, port] = PartsOf(LocalMetaAddress->Content());
    ConnectToMeta(host, port).Forget();
}

void DebugConnectModalView::OnConnectToDefault() { Connect(Servers::DEV_IP_EX(), Servers::DEFAULT_PORT).Forget(); }

// After Hide the view is no longer ours: these three touch none of its members then.

Task<> DebugConnectModalView::Connect(std::string host, std::uint32_t port)
{
    co_await Hide();
    AppSettings::CustomServerIp = host;
    AppSettings::CustomServerPort = port;

    auto& application = IUiHost::Instance();
    if (application.IsInMeta())
        application.JoinBattle(host, port, "debug_battle");
    else
        application.Launch();
    ShowModal<InformPopupModalView::ConnectingSetting>();
}

Task<> DebugConnectModalView::ConnectToMeta(std::string host, std::uint32_t port)
{
    co_await Hide();

    auto& application = IUiHost::Instance();
    const bool isInMeta = application.IsInMeta();
    if (isInMeta)
        application.SwitchToNewMeta(host, port);
    AppSettings::SaveLastMetaPort(static_cast<std::int32_t>(port));
    AppSettings::SaveLastMetaServerIp(host);
    if (!isInMeta)
        application.Launch();
}

Task<> DebugConnectModalView::OpenTutorial()
{
    co_await Hide();
    if (IUiHost::Instance().IsInMeta())
        IUiHost::Instance().OpenTutorial();
}

void DebugConnectModalView::MakeDebugAllocation() { _debugAllocations.emplace_back(debugAllocationSize); }

void DebugConnectModalView::ClearAllocationsAndGc()
{
    _debugAllocations.clear();
    malloc_trim(0);
}

void DebugConnectModalView::ShowInfoPanel()
{
    InfoMenu->SetAsLastSibling();
    OnUpdateText().Add({this, &DebugConnectModalView::UpdateText});
    _inputFieldGuid->OnEndEdit().Add(&OnEndEdit);
    _inputFieldUuid->OnEndEdit().Add(&OnEndEdit);
    UpdateText();
    InfoMenu->SetActive(true);
}

void DebugConnectModalView::UpdateText()
{
    _inputFieldGuid->SetContent(_guid);
    _inputFieldUuid->SetContent(_profileId);
}

void DebugConnectModalView::Describe(TypeBuilder<DebugConnectModalView>& type)
{
    type.Define<AFadingView>({
        FIELD(_fadingAnimationSpeed),
        FIELD(ServerAddress, .Required = true),
        FIELD(LocalMetaAddress, .Required = true),
        FIELD(ConnectToCustom, .Required = true),
        FIELD(ConnectToLocalMeta, .Required = true),
        FIELD(ConnectToDefault, .Required = true),
        FIELD(Close, .Required = true),
        FIELD(ConnectToPredefinedContainer, .Required = true),
        FIELD(ConnectToPredefinedBlueprint, .Required = true),
        FIELD(_resetLeagueButton, .Required = true),
        FIELD(_openTutorialButton, .Required = true),
        FIELD(_allocButton, .Required = true),
        FIELD(_clearAndGcButton, .Required = true),
        FIELD(_switchAdsInTestMode, .Required = true),
        FIELD(InfoMenu, .Required = true),
        FIELD(_inputFieldGuid, .Required = true),
        FIELD(_inputFieldUuid, .Required = true),
    });
}

}
