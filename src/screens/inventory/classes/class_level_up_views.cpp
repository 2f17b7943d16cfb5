#include "screens/inventory/classes/class_level_up_views.h"

#include "config/classes/player_class_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text_label.h"
#include "meta/inventory/inventory_messages.h"
#include "net/meta/protocol/inventory_api.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace Mechanic::Inventory::Impl::Client::Messages;
using UI::ModalWindows::IModalSetting;

void ClassStatDiffView::Init(const Configs::UpdatableStat& stat, const Configs::StatConfig& statConfig, float diffValue)
{
    _statView->Init(stat, statConfig);
    ShowPart(_diffValueObject, true);
    const auto figure =
        statConfig.ModifierToDisplayString(std::abs(diffValue), Configs::StatConfig::ModifierOperation::Absolute);
    WriteValue(_diffValueText, Format(diffValue > 0 ? _positiveFormat : _negativeFormat, figure));
}

void ClassStatDiffView::InitEmpty()
{
    _statView->InitEmpty();
    ShowPart(_diffValueObject, false);
}

auto ClassLevelDiffStatListView::GetStatsToDisplay(const Configs::IBaseStats& currentStats,
                                                   const Configs::IBaseStats& nextLvlStats) -> std::vector<StatData>
{
    std::vector<StatData> changed;
    for (auto& stat : StatListView::MainStatsFirst(ToUpdatableStats(currentStats, nullptr)))
    {
        const float difference = Configs::UpdatableStat(stat.Type(), nextLvlStats).GetValue() - stat.GetValue();
        if (auto* config = FindStatConfig(stat.Type()); config && !Configs::AbsoluteModifier{difference}.IsZero())
            changed.push_back({stat, config, difference});
    }
    return changed;
}

void ClassLevelDiffStatListView::Init(const MetaInventoryPlayerClass& playerClass)
{
    const auto stats =
        GetStatsToDisplay(playerClass.BaseStats(), playerClass.Config->GetStatsForLevel(playerClass.Level + 1));
    for (std::size_t row = 0; row < _diffViews.size(); ++row)
        if (row < stats.size())
            _diffViews[row]->Init(stats[row].Stat, *stats[row].Config, stats[row].DiffValue);
        else
            _diffViews[row]->InitEmpty();
}

// -- the question

void ClassLevelUpModalView::OnCreated()
{
    for (auto& button : _closeButtons)
        button->OnClick().Add({this, &ClassLevelUpModalView::Close});
    _confirmButton->OnClick().Add({this, &ClassLevelUpModalView::Confirm});
}

void ClassLevelUpModalView::Init(const MetaInventoryPlayerClass& playerClass, std::shared_ptr<IModalSetting> setting)
{
    _playerClass = playerClass;
    _modalSetting = std::move(setting);
    _classCardView->Init(&playerClass);
    _diffStatListView->Init(playerClass);
    WriteNumber(_levelUpPriceText, playerClass.LevelUpFee().value_or(0));

    // that of another class may be under way too
    const std::string id = playerClass.MetaUid();
    const auto isOrdered = [=](auto& orders) {
        return orders.template Has<Calls::ClassLevelUpRequest>([&](auto& order) { return order.Class == id; });
    };
    FollowState<States::OrdersState>([=, this](auto& orders) { _confirmButton->SetInteractable(!isOrdered(*orders)); },
                                     _unsubOnDisable);
    HearOrderEnd(isOrdered, [this] { Close(); }, _unsubOnDisable);
    const auto onSuccess = [=, this](auto& message) {
        if (message.MetaUid == id && _modalSetting) // else he has closed it, and it fades
            OnSuccess();
    };
    HearMessage<LevelUpClassSuccessMessage>(onSuccess, _unsubOnDisable);
}

bool ClassLevelUpModalView::IsInitialized() const
{
    if (!_modalSetting || !_playerClass)
        Logging::DebugLogger::LogError(Name() + " is not properly initialized.");
    return _modalSetting && _playerClass;
}

void ClassLevelUpModalView::Close()
{
    if (const auto modal = std::exchange(_modalSetting, nullptr))
        modal->Hide();
}

void ClassLevelUpModalView::Confirm()
{
    if (!IsInitialized())
        return;
    PublishMessage<LevelUpClassMessage>({_playerClass->Id});
}

void ClassLevelUpModalView::OnSuccess()
{
    if (!IsInitialized())
        return;
    const auto before = *_playerClass;
    Close();
    UI::ModalWindows::ShowModal<ClassLevelUpResultModalView::Setting>(before);
}

void ClassLevelUpModalView::TearDown()
{
    _playerClass.reset();
    _modalSetting = nullptr;
}

// -- the result

void ClassLevelUpResultModalView::Init(const MetaInventoryPlayerClass& playerClass,
                                       std::shared_ptr<IModalSetting> setting)
{
    _playerClass = playerClass;
    _modalSetting = std::move(setting);
    _classCardView->Init(&playerClass);
    _diffStatListView->Init(playerClass);
    ShowPart(_celebration, false);
    _wait.SetTween(
        MakeSequence().AppendInterval(_nextLevelDelay).OnComplete({this, &ClassLevelUpResultModalView::ShowNextLevel}));
}

void ClassLevelUpResultModalView::ShowNextLevel()
{
    auto next = _playerClass.value();
    next.Tokens -= next.TokenRequirement().value_or(0);
    ++next.Level;
    _classCardView->Init(&next);
    ShowPart(_celebration, true);
}

void ClassLevelUpResultModalView::CloseModal()
{
    if (_modalSetting)
        _modalSetting->Hide();
}

void ClassLevelUpResultModalView::TearDown()
{
    _wait.Kill();
    _modalSetting = nullptr;
    ShowPart(_celebration, false);
}

void ClassStatDiffView::Describe(TypeBuilder<ClassStatDiffView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_statView, .Required = true), FIELD(_diffValueObject), FIELD(_diffValueText),
                                 FIELD(_positiveFormat), FIELD(_negativeFormat)});
}

void ClassLevelDiffStatListView::Describe(TypeBuilder<ClassLevelDiffStatListView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_diffViews, .Required = true)});
}

void ClassLevelUpModalView::Describe(TypeBuilder<ClassLevelUpModalView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_closeButtons, .Required = true), FIELD(_confirmButton, .Required = true),
                                 FIELD(_classCardView, .Required = true), FIELD(_diffStatListView, .Required = true),
                                 FIELD(_levelUpPriceText)});
}

void ClassLevelUpResultModalView::Describe(TypeBuilder<ClassLevelUpResultModalView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_classCardView, .Required = true), FIELD(_diffStatListView, .Required = true),
                                 FIELD(_celebration), FIELD(_nextLevelDelay)});
    type.Operations({OPERATION(CloseModal)});
}

}
