#include "ui/modals/loading_screen_view.h"

#include "config/app_settings/build_values.h"
#include "engine/device/device.h"
#include "engine/loop/clock.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/text_label.h"
#include "ui/animated/animated_showing.h"
#include "ui/i_ui_host.h"
#include "ui/modals/base_modal_setting.h"

#include <algorithm>
#include <cmath>

namespace Lib::Engine::UI::ModalWindows
{

using App::Settings::BuildValues;

void LoadingScreenView::Show(std::shared_ptr<Lib::Scene::ISceneLoadProgress> loadProgress)
{
    if (_currentView)
    {
        _before = {_currentView->_canvasAlpha->Alpha(), _currentView->_progressBar->Value()};
        _currentView->Hide();
    }

    const auto* blueprint = Resources::ResourceProvider::Instance().FindAtPath<LoadingScreenView>(
        std::string(ModalBlueprintPath::BasePath) + BLUEPRINT_NAME);
    _currentView = &Pooling::ObjectPool::Take(blueprint, static_cast<SceneNode*>(nullptr));
    _currentView->Begin(std::move(loadProgress));
}

void LoadingScreenView::Begin(std::shared_ptr<Lib::Scene::ISceneLoadProgress> loadProgress)
{
    // as a root, its canvas covers the screen
    KeepAcrossScenes(Node());
    _loadProgress = std::move(loadProgress);
    _canvas->OverridesSorting = true;

    // It is drawn once before it is opaque, and the scenes open.
    const auto before = std::exchange(_before, {});
    _canvasAlpha->SetAlpha(std::min(before.Alpha, 0.99f));
    _progressBefore = before.Progress;
    _progressBar->SetValue(_progressBefore);
    _updateButton->SetActive(*BuildValues::StorePage != 0);
    ReportPopupShown(BLUEPRINT_NAME);
}

bool LoadingScreenView::IsShown() { return _currentView && _currentView->Node().IsActiveInHierarchy(); }

void LoadingScreenView::SetOldVersionState(OldVersionStates state)
{
    if (_currentView)
        _oldVersionState = state;
}

void LoadingScreenView::ShowNotice(const std::string& text)
{
    if (IsShown())
        _currentView->SetNotice(text, nullptr);
}

void LoadingScreenView::OfferRetry(const std::string& text, Delegate<void()> retry)
{
    if (!IsShown() || _currentView->_notice->Node().IsActive() || _oldVersionState == OldVersionStates::OldVersion)
        return;
    const bool isGoing = _oldVersionState == OldVersionStates::Success && _currentView->_loadProgress->IsDone() &&
                         IUiHost::Instance().CanHideLoading();
    if (!isGoing)
        _currentView->SetNotice(text, std::move(retry));
}

void LoadingScreenView::SetNotice(const std::string& text, Delegate<void()> retry)
{
    _retry = std::move(retry);
    _retryButton->SetActive(static_cast<bool>(_retry));
    _noticeText->SetCaption(text);
    _notice->AnimateIsShown(true);
}

void LoadingScreenView::OnRetryButtonClick()
{
    if (_retry)
        _retry();
}

void LoadingScreenView::OnUpdate()
{
    // the load may begin the next one
    const auto load = _loadProgress;
    if (!load)
        return;
    _progressBar->SetValue(std::lerp(_progressBefore, 1.0f, load->Progress()));

    if (_oldVersionState == OldVersionStates::OldVersion && !_oldVersionPopup->Node().IsActive())
    {
        _notice->SetIsShown(false);
        _oldVersionPopup->AnimateIsShown(true);
    }

    if (_enableVirtualLoading)
        _vltTimer += static_cast<float>(Clock::Delta());
    const bool isTimeUp = !_enableVirtualLoading || _vltTimer >= _virtualLoadingTimer;

    if (!isTimeUp || !load->IsDone() || !IUiHost::Instance().CanHideLoading())
    {
        // Scenes open in one long step. A frame may come to the screen only with the next one, so one more is drawn.
        const bool wasOpaque = _canvasAlpha->Alpha() >= 1;
        ChangeAlpha(1);
        if (wasOpaque && isTimeUp)
            load->AllowSceneActivation();
        return;
    }

    if (_enableVirtualLoading)
        load->AllowSceneActivation();
    if (_loadProgress == load && _oldVersionState == OldVersionStates::Success && ChangeAlpha(-1) <= 0)
        Hide();
}

float LoadingScreenView::ChangeAlpha(float direction)
{
    const float step = direction * _fadingAnimationSpeed * static_cast<float>(Clock::Delta());
    _canvasAlpha->SetAlpha(std::clamp(_canvasAlpha->Alpha() + step, 0.0f, 1.0f));
    return _canvasAlpha->Alpha();
}

void LoadingScreenView::Hide()
{
    ReportPopupHidden(BLUEPRINT_NAME);
    _currentView = nullptr;
    _loadProgress = nullptr;
    _retry = nullptr;
    _oldVersionPopup->SetIsShown(false);
    _notice->SetIsShown(false);
    Pooling::ObjectPool::ReturnOrDestroy(Node());
}

void LoadingScreenView::OnOldVersionButtonClick()
{
    _oldVersionPopup->AnimateIsShown(false);
    Device::OpenAddress(BuildValues::StorePage);
}

void LoadingScreenView::Describe(TypeBuilder<LoadingScreenView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_canvas, .Required = true),
        FIELD(_canvasAlpha, .Required = true),
        FIELD(_progressBar, .Required = true),
        FIELD(_oldVersionPopup, .Required = true),
        FIELD(_updateButton, .Required = true),
        FIELD(_notice, .Required = true),
        FIELD(_noticeText, .Required = true),
        FIELD(_retryButton, .Required = true),
        FIELD(_enableVirtualLoading),
        FIELD(_virtualLoadingTimer),
        FIELD(_fadingAnimationSpeed),
    });
    type.Operations({OPERATION(OnOldVersionButtonClick), OPERATION(OnRetryButtonClick)});
}

}
