#include "tests/programs/player/client.h"

#include "engine/assets/asset_store.h"
#include "engine/assets/baked_asset.h"
#include "engine/assets/catalogue.h"
#include "engine/assets/content_loads.h"
#include "engine/base/error.h"
#include "engine/base/error_message.h"
#include "engine/base/folders.h"
#include "engine/base/log_watcher.h"
#include "engine/base/nearest_names.h"
#include "engine/base/process.h"
#include "engine/base/random.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/device/screen.h"
#include "engine/loop/application.h"
#include "engine/loop/frame_loop.h"
#include "engine/loop/posted_work.h"
#include "engine/scene/copying.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_loading.h"
#include "engine_support/localization/localization_manager.h"
#include "start_up.h"
#include "tests/programs/player/player.h"
#include "tests/programs/player/servers.h"
#include "tests/programs/player/shell_short_cuts.h"
#include "tests/support/sample_game/sample_content.h"
#include "tests/support/shown_screen.h"

#include <mutex>

namespace Walks
{

using namespace Lib::Engine;

namespace
{

constexpr double loadLimit = 60;

std::string LocaleOf(const std::string& language)
{
    Types().Add<SystemLanguage>(); // walks are read before the game describes its types
    for (char first = 'a'; first <= 'z'; ++first)
        for (char second = 'a'; second <= 'z'; ++second)
            if (const std::string locale{first, second}; Format("{0}", LanguageOfLocale(locale)) == language)
                return locale;
    throw FormatError("no device speaks " + language);
}

std::vector<std::string> CommandLine(const Player& player, const std::vector<std::string>& switches)
{
    auto words = switches;
    if (player.Programs.IsRunning("line"))
        words.insert(words.end(), {"--metaPort", std::to_string(player.Setting.LinePort())});
    words = GameSwitches(player, std::move(words));
    words.insert(words.begin(), OwnProgram());
    if (!player.Setting.DeviceGuid.empty())
        words.insert(words.end(), {"--playerGuid", player.Setting.DeviceGuid});
    return words;
}

ContentKind KindAt(const std::string& address)
{
    auto& content = Catalogue::Files().Store().Files();
    if (auto* file = content.Find(address); file && file->Kind != ContentKind::Asset)
        return file->Kind;

    std::vector<std::string> known;
    for (auto& file : content.Files())
        if (file.Kind != ContentKind::Asset)
            known.push_back(file.Address);
    Fail("there is no blueprint or scene " + QuotedWithNearest(address, known));
}

void OpenBlueprint(const std::string& address)
{
    auto load = Catalogue::Load<SceneNode>(address);
    load.WaitForCompletion();
    if (!load.Result())
        Fail(address + " cannot be loaded");

    ActivateSceneNow(MakeScene("Walk", SceneMode::Single));
    if (!FindRect(*load.Result()))
        return Instantiate(*load.Result()).SetActive(true);
    ShowBackdrop();
    ShowScreen(*load.Result());
}

}

class Client::Watcher final : public LogHandler
{
public:
    void LogFormat(LogType type, const ILogContext*, std::string_view format,
                   const std::vector<FormatArgument>& arguments) override
    {
        if (type == LogType::Warning && format.contains("can't find value by given key"))
            Add("a translation is missing: " + EntryText(format, arguments));
        else if (type != LogType::Warning && type != LogType::Log)
            Add("the client logs an error: " + EntryText(format, arguments));
    }

    void LogException(const std::exception_ptr& error, const ILogContext*) override
    {
        Add("the client logs an error: " + MessageOf(error));
    }

    void Add(std::string error)
    {
        std::lock_guard lock(_lock);
        _errors.push_back(std::move(error));
    }

    std::vector<std::string> Take()
    {
        std::lock_guard lock(_lock);
        return std::exchange(_errors, {});
    }

private:
    std::mutex _lock;
    std::vector<std::string> _errors;
};

Client::Client(Player& player) : _player(player), _watcher(std::make_shared<Watcher>()) { SetLogWatcher(_watcher); }
Client::~Client() { SetLogWatcher(nullptr); }

void Client::Open(const std::string& address)
{
    if (!_isRunning)
        StartProgram();
    SpeakLanguage(_player.Setting.Language);
    if (KindAt(address) == ContentKind::Scene)
        OpenScene(address);
    else
        OpenBlueprint(address);
    _player.Settle();
}

void Client::Boot(std::vector<std::string> switches)
{
    if (_isRunning)
        Fail("the client runs already");
    _switches = std::move(switches);
    StartProgram();
    OpenScene(std::string(BootScene));
}

void Client::StartProgram()
{
    const auto& setting = _player.Setting;
    auto folders = Folders::OfUser();
    folders.PersistentData = setting.WorkFolder() / "client" / "data";
    folders.TemporaryCache = setting.WorkFolder() / "client" / "cache";
    folders.Content = (setting.IsWebBuild ? setting.WebFolder() : BuildFolder()) / "data";
    SetFolders(folders);
    SetPlatform(PlatformKind::Phone);
    FollowLanguage();

    auto words = CommandLine(_player, _switches);
    ::StartProgram(int(words.size()), PointersTo(words).data(),
                   setting.HasWindow ? GraphicsMode::Window : GraphicsMode::OffScreen);
    Device::IsTouchDevice = Device::HasScreenKeyboard = !setting.UsesMouse;
    if (setting.HasPhoneServices)
        InstallPhoneServices(setting);
    LeaveOutDrawing(!setting.HasWindow);
    FollowScreen();

    if (!_player.Time.IsReal())
    {
        BakedAsset::IsAlwaysAwaited = true;
        Catalogue::TimePerFrame = std::chrono::steady_clock::duration::max();
        Random::Reseed(1);
    }
    Sample::StartContentWithSamples();
    _isRunning = true;
}

void Client::OpenScene(const std::string& address)
{
    auto load = LoadScene(address, SceneMode::Single);
    _player.WaitUntil(loadLimit, [&] { return load.IsDone() ? Obstacle() : address + " is still loading"; });
    if (!load.HasSucceeded())
        Fail(address + " cannot be loaded");
    load.Release();
}

void Client::Quit()
{
    if (!std::exchange(_isRunning, false))
        return;
    RequestQuit();
    RunLoop();
}

void Client::RunFrame(double seconds)
{
    Lib::Engine::RunFrame(seconds);
    if (!_player.Time.IsReal())
    {
        WaitForWorkers();
        Catalogue::Files().Finish();
    }
    if (!MayQuit && IsQuitRequested() && !std::exchange(_hasAskedToQuit, true))
        _watcher->Add("the client asks to quit");
}

void Client::FollowScreen()
{
    const auto& setting = _player.Setting;
    if (setting.HasWindow)
        return;
    Screen::Width = float(setting.Width);
    Screen::Height = float(setting.Height);
    const Rect besideNotch{float(setting.Notch), 0, Screen::Width - float(setting.Notch), Screen::Height};
    Screen::SetSafeArea(setting.Notch > 0 ? std::optional(besideNotch) : std::nullopt);
}

void Client::FollowLanguage()
{
    // it is the device's, until the game has chosen one
    setenv("LC_ALL", LocaleOf(_player.Setting.Language).c_str(), true);
    if (_isRunning && Lib::Localization::LocalizationManager::Instance().IsReady())
        SpeakLanguage(_player.Setting.Language);
}

void Client::FollowAccount()
{
    auto words = CommandLine(_player, _switches);
    SetArguments(int(words.size()), PointersTo(words).data());
}

std::vector<std::string> Client::TakeErrors() { return _watcher->Take(); }

std::string KnownLanguage(const std::string& name)
{
    LocaleOf(name);
    return name;
}

}
