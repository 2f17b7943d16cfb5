#pragma once

#include "config/resources/resource_provider.h"
#include "engine/base/checked.h"
#include "engine_support/pooling/object_pool.h"
#include "ui/modals/modal_manager.h"
#include "ui/navigation/i_go_back_event_target.h"

#include <optional>
#include <string>

namespace Lib::Engine::UI::ModalWindows
{

// Tells telemetry, in a process that has it.
void ReportPopupShown(std::string_view popupId);
void ReportPopupHidden(std::string_view popupId);

// The part of BaseModalSetting that doesn't depend on the view's class.
class AModalSetting : public IModalSetting,
                      public IModalSettingForManager,
                      public Navigation::IGoBackEventTarget,
                      public Receiver
{
public:
    void Show() final;
    void Hide() final { ModalManager::Instance().Hide(typeid(*this)); }
    void HideWithoutDelay() final { ModalManager::Instance().HideWithoutDelay(typeid(*this)); }
    bool IsShownOrInQueue() const final { return ModalManager::Instance().IsShownOrInQueue(*this); }
    EventList<>& OnHiding() final { return _onHiding; }
    Task<bool> HiddenTask() final;

    template <class TSetting>
    static void Hide()
    {
        ModalManager::Instance().Hide(typeid(TSetting));
    }

    template <class TSetting>
    static void HideWithoutDelay()
    {
        ModalManager::Instance().HideWithoutDelay(typeid(TSetting));
    }

    double ShownAtTime() const final { return _shownAtTime; }
    void GoBack(Navigation::GoBackEventData& eventData) override;

    bool IsMustBeShownOverTime() const override { return false; }
    bool IsHighPriority() const override { return false; }
    bool IsNotice() const override { return false; }
    virtual bool HideOnGoBack() const { return true; }

    // for the view to keep
    template <class Self>
    std::shared_ptr<Self> Shared(this Self& self)
    {
        return std::shared_ptr<Self>(self.shared_from_this(), &self);
    }

protected:
    // What the view still does before it goes back to its pool. None: it goes at once.
    using HideTask = std::optional<Task<>>;

    virtual std::string BlueprintName() const { return {}; }
    virtual std::string StatisticsPopupId() const = 0;

    std::string BlueprintPath() const { return std::string(ModalBlueprintPath::BasePath) + BlueprintName(); }

private:
    // What one showing holds. The next may begin while this one's view still fades.
    struct Showing
    {
        Ref<Component> View;
        std::shared_ptr<Disposable> GoBackRegistration;

        void End() const;
    };

    void ShowInternal(IModalManager& manager) final;
    void HideInternal() final;
    void OnQueued() final { _wasDropped = false; }
    void OnDropped() final;

    void StartCleanUp(HideTask hiding);
    static Task<> CleanUp(std::shared_ptr<AModalSetting> kept, Showing showing, HideTask hiding,
                          std::optional<TaskSource<bool>> hidden);

    virtual Component& TakeView(SceneNode& parent) = 0;
    virtual void ShowView(Component& view) = 0;
    virtual HideTask HideView(Component& view) = 0;

    EventList<> _onHiding;
    Showing _showing;
    std::optional<TaskSource<bool>> _hiddenTaskSource;
    double _shownAtTime = 0;
    bool _wasDropped = false;
};

// The setting of a window whose blueprint has a T at its root. It stands inside that class:
//
//   class Setting final : public BaseModalSetting<OfferView>
//   {
//       std::string BlueprintName() const override { return "OfferView"; }
//       void OnViewShown(OfferView& view) override { view.Show(Shared()); }
//   };
template <class T>
class BaseModalSetting : public AModalSetting
{
protected:
    virtual const T* GetBlueprint() const
    {
        return Resources::ResourceProvider::Instance().FindAtPath<T>(BlueprintPath());
    }

    std::string StatisticsPopupId() const override
    {
        auto name = BlueprintName();
        return name.empty() ? Deref(GetBlueprint()).Name() : name;
    }

    virtual void OnViewShown(T&) {}
    virtual HideTask OnViewHiding(T&) { return std::nullopt; }

private:
    Component& TakeView(SceneNode& parent) final { return Pooling::ObjectPool::Take(GetBlueprint(), &parent); }
    void ShowView(Component& view) final { OnViewShown(static_cast<T&>(view)); }
    HideTask HideView(Component& view) final { return OnViewHiding(static_cast<T&>(view)); }
};

}
