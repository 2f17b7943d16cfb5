#include "ui/modals/base_modal_setting.h"

#include "engine/loop/clock.h"
#include "engine/loop/guard.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "telemetry/client/client_statistics_initializer.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace Lib::Engine::UI::ModalWindows
{

using App::Statistics::Client::ClientStatisticsInitializer;

void IModalSetting::Describe(TypeBuilder<IModalSetting>& type) { type.Define({}); }

void ReportPopupShown(std::string_view popupId)
{
    if (auto* facade = ClientStatisticsInitializer::FindFacade())
        facade->PopupShow(popupId);
}

void ReportPopupHidden(std::string_view popupId)
{
    if (auto* facade = ClientStatisticsInitializer::FindFacade())
        facade->PopupHide(popupId);
}

void AModalSetting::Show() { ModalManager::Instance().AddForShowing(Shared()); }

Task<bool> AModalSetting::HiddenTask()
{
    if (_wasDropped)
    {
        TaskSource<bool> never;
        never.SetResult(false);
        return never.GetTask();
    }
    if (!_hiddenTaskSource)
        _hiddenTaskSource.emplace();
    return _hiddenTaskSource->GetTask();
}

void AModalSetting::GoBack(Navigation::GoBackEventData& eventData)
{
    eventData.StopPropogation();
    Hide();
}

void AModalSetting::OnDropped()
{
    _wasDropped = true;
    if (auto registration = std::exchange(_showing, {}).GoBackRegistration)
        registration->Dispose();
    if (auto source = std::exchange(_hiddenTaskSource, std::nullopt))
        source->SetResult(false);
}

void AModalSetting::ShowInternal(IModalManager& manager)
{
    _shownAtTime = Clock::Now();
    auto& view = TakeView(manager.ViewParent());
    _showing.View = &view;
    view.GetTransform().SetLocalPosition({0, 0, 0});
    view.Node().SetAsFirstSibling();

    try
    {
        ReportPopupShown(StatisticsPopupId());
        if (HideOnGoBack())
            _showing.GoBackRegistration =
                Navigation::GoBackEventTrigger::Instance().Register(Navigation::UILayerEnum::Modal, *this);
        ShowView(view);
    }
    catch (...)
    {
        std::exchange(_showing, {}).End();
        throw;
    }
}

void AModalSetting::HideInternal()
{
    HideTask hiding;
    try
    {
        ReportPopupHidden(StatisticsPopupId());
        _onHiding.Raise();
        if (_showing.View)
            hiding = HideView(*_showing.View);
    }
    catch (...)
    {
        StartCleanUp(std::nullopt);
        throw;
    }
    StartCleanUp(std::move(hiding));
}

void AModalSetting::StartCleanUp(HideTask hiding)
{
    CleanUp(Shared(), std::exchange(_showing, {}), std::move(hiding), std::exchange(_hiddenTaskSource, std::nullopt))
        .Forget();
}

Task<> AModalSetting::CleanUp([[maybe_unused]] std::shared_ptr<AModalSetting> kept, Showing showing, HideTask hiding,
                              std::optional<TaskSource<bool>> hidden)
{
    try
    {
        if (hiding)
            co_await *hiding;
    }
    catch (...)
    {
        LogEscapedError(std::current_exception(), showing.View.Get());
    }

    // those who wait go on after this routine has ended
    if (hidden)
        hidden->SetResult(true);
    showing.End();
}

void AModalSetting::Showing::End() const
{
    if (GoBackRegistration)
        GoBackRegistration->Dispose();
    if (View)
        Pooling::ObjectPool::ReturnOrDestroy(View->Node());
}

}
