#pragma once

#include "screens/inventory/appearance/appearance_panel_models.h"
#include "screens/inventory/appearance/appearance_panel_views.h"
#include "ui/loop_scroll/loop_scroll_sources.h"

namespace App::Client::Meta::Views
{

struct SelectableModelSetting
{
    const Configs::AItemModelConfigBase* Model = nullptr;
    bool Selected = false;
    bool Disabled = false;
    bool Viewed = false;
    Lib::Engine::Delegate<void()> OnClick;
};

class SelectableModelIconView final : public SceneBehaviour,
                                      public UI::LoopScroll::ILoopScrollItem<SelectableModelSetting>
{
public:
    using Setting = SelectableModelSetting;

    void Init(const Setting& setting) override;

    static void Describe(TypeBuilder<SelectableModelIconView>& type);

private:
    Ref<ItemModelIconView> _baseView;
    Ref<Button> _button;
    Ref<SceneNode> _selectedOverlayGo;
    Ref<SceneNode> _newIconGo;

    Lib::Engine::Subscription _click;
};

class RemodelConfirmationSlotView final : public AConfirmationSlotView
{
public:
    void Init(const Configs::AItemModelConfigBase* modelConfig, const MetaInventoryItem& item);

    static void Describe(TypeBuilder<RemodelConfirmationSlotView>& type);

private:
    Ref<ItemModelIconView> _modelIconView;
};

class RemodelConfirmPopupPresenter final : public AConfirmPopupPresenter
{
public:
    // It must outlive the popup's being on.
    void Init(ItemRemodelingModel& model) { _model = &model; }

    static void Describe(TypeBuilder<RemodelConfirmPopupPresenter>& type);

private:
    IAppearancePanelModel* PanelModel() const override { return _model; }
    void Bind(Unsubscriber& until) override;
    void Commit() override { _model->CommitChanges(); }

    Ref<RemodelConfirmationSlotView> _headSlot;
    Ref<RemodelConfirmationSlotView> _bodySlot;
    Ref<RemodelConfirmationSlotView> _legsSlot;
    Ref<TextLabel> _costText;
    ItemRemodelingModel* _model = nullptr;
};

// The player's models, to choose one for each worn item, and the price.
class ItemRemodelingPresenter final : public AAppearancePanelPresenter
{
public:
    ItemRemodelingModel& Model() { return _model; }

    static void Describe(TypeBuilder<ItemRemodelingPresenter>& type);

private:
    using Owned = const MetaInventoryItemModel*;

    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;

    SelectableModelSetting ConvertModelInfo(const Owned& model, int index);
    void ShowChoice();
    void HandleNumChangedItems(const int& count);
    void OnResetChangeClick() { _model.SelectedIdx.SetValue(-1); }

    Ref<UI::LoopScroll::LoopVerticalScrollRect> _modelsScrollRect;
    Ref<ItemModelIconView> _selectedModelView;
    Ref<RemodelConfirmPopupPresenter> _confirmPopup;
    Ref<TextLabel> _costText;
    Ref<SceneNode> _confirmButtonActiveGo;
    Ref<SceneNode> _confirmButtonInactiveGo;
    std::string _confirmLabelDefault;

    ItemRemodelingModel _model{this};
    std::optional<UI::LoopScroll::LoopScrollReactiveDataSource<Owned, SelectableModelSetting>> _dataSource;
    std::vector<const Configs::AItemModelConfigBase*> _viewedModels;
};

}
