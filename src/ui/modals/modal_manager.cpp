#include "ui/modals/modal_manager.h"

#include "config/resources/resource_provider.h"
#include "core/logging/debug_logger.h"
#include "engine/base/class_relation.h"
#include "engine/loop/clock.h"
#include "engine/loop/guard.h"
#include "engine/render/camera.h"
#include "engine/scene/copying.h"
#include "engine/scene/scenes.h"
#include "engine_support/scene/scene_behaviour_extensions.h"

namespace Lib::Engine::UI::ModalWindows
{

using Logging::DebugLogger;

static auto IsOfClass(const std::type_info& type)
{
    return [&type](const IModalSettingForManager& setting) { return typeid(setting) == type; };
}

// Holds an error back until the manager is in order again. Further ones are logged.
class ModalManager::FirstFailure
{
public:
    template <class Call>
    bool Try(Call call)
    {
        try
        {
            call();
            return true;
        }
        catch (...)
        {
            if (_error)
                LogEscapedError(std::current_exception());
            else
                _error = std::current_exception();
            return false;
        }
    }

    void PassOn() const
    {
        if (_error)
            std::rethrow_exception(_error);
    }

private:
    std::exception_ptr _error;
};

template <class Predicate>
bool ModalManager::IsAnyShownOrInQueue(Predicate predicate) const
{
    return (_activeSetting && predicate(*_activeSetting)) ||
           std::ranges::any_of(_settings, [&](auto& waiting) { return predicate(*waiting); });
}

template <class Predicate>
void ModalManager::DropWaiting(Predicate predicate)
{
    for (auto& waiting : std::exchange(_settings, {}))
    {
        if (predicate(*waiting))
            waiting->OnDropped();
        else
            _settings.push_back(waiting);
    }
}

IModalManager& ModalManager::Instance()
{
    if (!_instance)
    {
        const auto path = std::string(ModalBlueprintPath::BasePath) + "ModalManager";
        auto* blueprint = Resources::ResourceProvider::Instance().FindAtPath<ModalManager>(path);
        if (!blueprint)
            throw ArgumentNullError(path);
        Instantiate(*blueprint);
    }
    return *_instance;
}

void ModalManager::OnCreated()
{
    _camera = Node().FindComponentBelow<Camera>(true);
    if (!_camera)
        DebugLogger::LogError(Name(), "_camera is null", this);
    SwitchCamera(false);
    _instance = this;
    KeepAcrossScenes(Node());
}

void ModalManager::OnDestroyed()
{
    if (auto active = std::exchange(_activeSetting, nullptr))
        active->OnDropped();
    DropWaiting([](auto&) { return true; });
}

void ModalManager::AddForShowing(const Setting& setting)
{
    if (!setting)
        return DebugLogger::LogError(Name(), "setting is null", this);
    if (IsShownOrInQueue(*setting))
        return;

    auto& window = *setting;
    if (!IsPopupAllowed(window) || IsAnyShownOrInQueue(IsOfClass(typeid(window))))
        return window.OnDropped();

    _settings.insert(window.IsHighPriority() ? _settings.begin() : _settings.end(), setting);
    window.OnQueued();

    if (auto* active = _activeSetting.get(); active && active->IsNotice() && !window.IsNotice())
        return HideByType(typeid(*active), false);

    FirstFailure failure;
    ShowNext(failure);
    failure.PassOn();
}

void ModalManager::ShowNext(FirstFailure& failure)
{
    while (!_activeSetting && !_settings.empty())
    {
        const auto setting = _activeSetting = _settings.front();
        _settings.pop_front();
        SwitchCamera(true);
        _blockingPanel->SetActive(!setting->IsNotice());

        _change = Change::Showing;
        const bool hasCome = failure.Try([&] { setting->ShowInternal(*this); });
        _change = Change::None;
        _blockingPanel->SetAsFirstSibling();

        const bool isHideDue = std::exchange(_isHideDue, false);
        if (!hasCome)
        {
            AbortFiber(_delayFiber);
            SwitchCamera(false);
            _blockingPanel->SetActive(false);
            _activeSetting = nullptr;
            setting->OnDropped();
        }
        else if (isHideDue)
        {
            SwitchCamera(false);
            HideActive(failure);
        }
    }
}

void ModalManager::HideByType(const std::type_info& type, bool withDelay)
{
    DropWaiting(IsOfClass(type));
    if (!_activeSetting || !IsOfClass(type)(*_activeSetting) || _change == Change::Hiding)
        return;

    if (!withDelay || HasBeenShownLongEnough())
        HideActiveAndShowNext();
    else
        StartFiberIfNull(*this, _delayFiber, HideInTime());
}

bool ModalManager::HasBeenShownLongEnough() const
{
    return !_activeSetting->IsMustBeShownOverTime() ||
           Clock::Now() - _activeSetting->ShownAtTime() >= double(_timeModalAppearance);
}

Fiber ModalManager::HideInTime()
{
    co_await Until([this] { return HasBeenShownLongEnough(); });
    HideActiveAndShowNext();
}

void ModalManager::HideActiveAndShowNext()
{
    if (_change == Change::Showing)
    {
        _isHideDue = true;
        return;
    }

    FirstFailure failure;
    SwitchCamera(false);
    HideActive(failure);
    ShowNext(failure);
    failure.PassOn();
}

void ModalManager::HideActive(FirstFailure& failure)
{
    AbortFiber(_delayFiber);
    _blockingPanel->SetActive(false);

    _change = Change::Hiding;
    failure.Try([setting = _activeSetting] { setting->HideInternal(); });
    _change = Change::None;
    _activeSetting = nullptr;
}

void ModalManager::HideAll()
{
    FirstFailure failure;
    if (_change == Change::Showing)
        _isHideDue = true;
    else if (_activeSetting && _change == Change::None)
        HideActive(failure);
    DropWaiting([](auto&) { return true; });
    failure.PassOn();
}

void ModalManager::SwitchCamera(bool isOn)
{
    if (_camera)
        _camera->Node().SetActive(isOn);
}

void ModalManager::RestrictAllowedPopupsTo(PopupTypes types)
{
    _allowedPopupTypes = std::move(types);
    DropWaiting([&](auto& waiting) { return !IsPopupAllowed(waiting); });
}

bool ModalManager::IsPopupAllowed(const std::type_info& type) const
{
    return !_allowedPopupTypes ||
           std::ranges::any_of(*_allowedPopupTypes, [&](auto* allowed) { return IsKindOf(*allowed, type); });
}

bool ModalManager::IsShownOrInQueue(const IModalSettingForManager& setting) const
{
    return IsAnyShownOrInQueue([&](auto& other) { return &other == &setting; });
}

bool ModalManager::HasSettingShownOrInQueue(const std::type_info& type) const
{
    return IsAnyShownOrInQueue([&](auto& setting) { return IsKindOf(typeid(setting), type); });
}

void ModalManager::Describe(TypeBuilder<ModalManager>& type)
{
    type.Define<SceneBehaviour>({FIELD(_blockingPanel, .Required = true), FIELD(_timeModalAppearance)});
    type.OnePerNode();
}

}
