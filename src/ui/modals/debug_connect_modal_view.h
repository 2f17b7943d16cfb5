#pragma once

#include "engine/base/guid.h"
#include "ui/modals/a_fading_view.h"
#include "ui/modals/base_modal_setting.h"

namespace Lib::Engine
{

class InputField;
class Toggle;

}

namespace Lib::Engine::UI::ModalWindows
{

// The developers' window: other servers, the tutorial, pressure on the memory, and who this client is.
class DebugConnectModalView final : public AFadingView
{
public:
    static constexpr const char* SERVER_ADDRESS_KEY = "UIAppSettings#ServerAddress";
    static constexpr const char* LOCAL_META_ADDRESS_KEY = "UIAppSettings#MetaLocalAddress";

    class Setting final : public BaseModalSetting<DebugConnectModalView>
    {
    public:
        bool HideOnGoBack() const override { return false; }

    private:
        std::string BlueprintName() const override { return "DebugConnectModalView"; }
        void OnViewShown(DebugConnectModalView& view) override { view.Show(Shared()); }
    };

    // the account may open this window
    static inline bool IsDeveloper = false;
    static inline bool EnableAdsForTestMode = false;

    static void InitGuid(Guid guid);
    static void InitProfileId(std::string uuid, bool isDeveloper);

    // "127.0.0.1:5555": no names of hosts, and no port 0
    static bool IsValidAddress(std::string_view text);
    static bool IsIpValid(std::string_view text);
    static bool IsPortValid(std::string_view text);

    void Show(std::shared_ptr<Setting> setting);

    // fades it out before it is hidden
    Task<> Hide();

    // These act after that fade, unless somebody else hides the window meanwhile.
    Task<> Connect(std::string host, std::uint32_t port);
    Task<> ConnectToMeta(std::string host, std::uint32_t port);
    Task<> OpenTutorial();

    void MakeDebugAllocation();
    void ClearAllocationsAndGc();

    static void Describe(TypeBuilder<DebugConnectModalView>& type);

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override { OnUpdateText().Remove({this, &DebugConnectModalView::UpdateText}); }

    void AddPredefinedServers();
    void OnServerAddressChanged(const std::string& text);
    void OnMetaLocalAddressChanged(const std::string& text);
    void OnConnectToCustom();
    void OnConnectToLocalMeta();
    void OnConnectToDefault();
    void OnOpenTutorial() { OpenTutorial().Forget(); }
    void OnClose() { Deref(_setting).Hide(); }

    void ShowInfoPanel();
    void UpdateText();
    static void OnEndEdit(const std::string&) { OnUpdateText().Raise(); }
    static EventList<>& OnUpdateText();

    float _fadingAnimationSpeed = 2; // seconds

    Ref<InputField> ServerAddress;
    Ref<InputField> LocalMetaAddress;
    Ref<Button> ConnectToCustom;
    Ref<Button> ConnectToLocalMeta;
    Ref<Button> ConnectToDefault;
    Ref<Button> Close;
    Ref<SceneNode> ConnectToPredefinedContainer;
    Ref<Button> ConnectToPredefinedBlueprint;

    Ref<Button> _resetLeagueButton;
    Ref<Button> _openTutorialButton;
    Ref<Button> _allocButton;
    Ref<Button> _clearAndGcButton;
    Ref<Toggle> _switchAdsInTestMode;

    Ref<SceneNode> InfoMenu;
    Ref<InputField> _inputFieldGuid;
    Ref<InputField> _inputFieldUuid;

    std::shared_ptr<Setting> _setting;
    std::vector<std::vector<std::byte>> _debugAllocations;

    static inline std::string _guid = "Not initialized yet.";
    static inline std::string _profileId = "Not registered yet.";
};

}
