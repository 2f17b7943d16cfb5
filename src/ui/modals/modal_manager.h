#pragma once

#include "engine/base/disposable.h"
#include "engine/scene/scene_behaviour.h"
#include "ui/modals/i_modal_setting.h"

#include <deque>
#include <optional>
#include <typeinfo>
#include <vector>

namespace Lib::Engine
{

class Camera;

}

namespace Lib::Engine::UI::ModalWindows
{

// {&typeid(OfferView::Setting), ...}
using PopupTypes = std::vector<const std::type_info*>;

class IModalManager
{
public:
    using Setting = std::shared_ptr<IModalSettingForManager>;

    // on screen, or none
    virtual const Setting& ActiveSetting() const = 0;

    // of all views
    virtual SceneNode& ViewParent() const = 0;

    virtual void AddForShowing(const Setting& setting) = 0;

    // Both take the waiting window of exactly that class away, and hide the one on screen if it is of that class.
    virtual void Hide(const std::type_info& type) = 0;
    virtual void HideWithoutDelay(const std::type_info& type) = 0;
    virtual void HideAll() = 0;

    // Allows these classes and their bases, not their subclasses. The window on screen stays in any case.
    virtual void RestrictAllowedPopupsTo(PopupTypes types) = 0;
    virtual bool IsPopupAllowed(const std::type_info& type) const = 0;
    bool IsPopupAllowed(const IModalSettingForManager& popup) const { return IsPopupAllowed(typeid(popup)); }
    virtual void RemoveAllRestrictions() = 0;

    virtual bool IsShownOrInQueue(const IModalSettingForManager& setting) const = 0;
    virtual bool HasAnySettingShownOrInQueue() const = 0;

    // subclasses count
    virtual bool HasSettingShownOrInQueue(const std::type_info& type) const = 0;
    template <class T>
    bool HasSettingShownOrInQueue() const
    {
        return HasSettingShownOrInQueue(typeid(T));
    }

protected:
    ~IModalManager() = default;
};

// Puts one window at a time on screen, before a panel that takes all other input unless it is a notice. The rest wait:
// those of high priority first, the latest of them foremost, then the others as they came.
//
// - Windows may call it from their callbacks. One that is asked to go while it is being shown goes right after that;
//   one that is being hidden still counts as on screen, and is not hidden again.
// - When a window fails to come or go, the next one comes all the same, and then the error reaches the caller.
class ModalManager final : public SceneBehaviour, public IModalManager
{
public:
    // Made of its blueprint at first use; it survives all scenes.
    static IModalManager& Instance();

    const Setting& ActiveSetting() const override { return _activeSetting; }
    SceneNode& ViewParent() const override { return Node(); }

    void AddForShowing(const Setting& setting) override;
    void Hide(const std::type_info& type) override { HideByType(type, true); }
    void HideWithoutDelay(const std::type_info& type) override { HideByType(type, false); }
    void HideAll() override;

    void RestrictAllowedPopupsTo(PopupTypes types) override;
    bool IsPopupAllowed(const std::type_info& type) const override;
    using IModalManager::IsPopupAllowed;
    void RemoveAllRestrictions() override { _allowedPopupTypes.reset(); }

    bool IsShownOrInQueue(const IModalSettingForManager& setting) const override;
    bool HasAnySettingShownOrInQueue() const override { return _activeSetting || !_settings.empty(); }
    bool HasSettingShownOrInQueue(const std::type_info& type) const override;
    using IModalManager::HasSettingShownOrInQueue;

    static void Describe(TypeBuilder<ModalManager>& type);

private:
    class FirstFailure;

    // what the active window is in the middle of
    enum class Change
    {
        None,
        Showing,
        Hiding
    };

    void OnCreated() override;
    void OnDestroyed() override;

    void HideByType(const std::type_info& type, bool withDelay);
    Fiber HideInTime();
    bool HasBeenShownLongEnough() const;
    void HideActiveAndShowNext();
    void HideActive(FirstFailure& failure);
    void ShowNext(FirstFailure& failure);
    void SwitchCamera(bool isOn);

    template <class Predicate>
    bool IsAnyShownOrInQueue(Predicate predicate) const;
    template <class Predicate>
    void DropWaiting(Predicate predicate);

    Ref<SceneNode> _blockingPanel;
    float _timeModalAppearance = 2; // least seconds on screen, of windows that ask for it

    Setting _activeSetting;
    std::deque<Setting> _settings;
    Ref<Camera> _camera;
    FiberHandle _delayFiber;
    std::optional<PopupTypes> _allowedPopupTypes;
    Change _change = Change::None;
    bool _isHideDue = false; // asked for during the show

    static inline Ref<ModalManager> _instance;
};

// Allows only some windows until it is disposed. Restrictions don't nest: the end of any lifts all.
class PopupRestricter final : public Disposable
{
public:
    explicit PopupRestricter(PopupTypes types) { ModalManager::Instance().RestrictAllowedPopupsTo(std::move(types)); }

    void Dispose() override { ModalManager::Instance().RemoveAllRestrictions(); }
};

}
