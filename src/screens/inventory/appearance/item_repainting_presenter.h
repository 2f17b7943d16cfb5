#pragma once

#include "screens/inventory/appearance/appearance_panel_models.h"
#include "screens/inventory/appearance/appearance_panel_views.h"
#include "ui/loop_scroll/loop_scroll_sources.h"

namespace App::Client::Meta::Views
{

struct SelectableColorSetting
{
    const Configs::ItemColorConfig* Color = nullptr;
    int Count = 0;
    bool Selected = false;
    bool Disabled = false;
    bool Viewed = false;
    Lib::Engine::Delegate<void()> OnClick;
};

class SelectableColorItemView final : public SceneBehaviour,
                                      public UI::LoopScroll::ILoopScrollItem<SelectableColorSetting>
{
public:
    using Setting = SelectableColorSetting;

    Ref<ColorWithCountIconView> BaseView;

    void Init(const Setting& setting) override;

    static void Describe(TypeBuilder<SelectableColorItemView>& type);

private:
    Ref<Button> _button;
    Ref<Image> _strokeImage;
    Lib::Engine::Color _strokeSelectedColor = Lib::Engine::Color::White();
    Ref<SceneNode> _newIconGo;

    std::optional<Lib::Engine::Color> _strokeNormalColor;
    Lib::Engine::Subscription _click;
};

class RepaintConfirmationSlotView final : public AConfirmationSlotView
{
public:
    void Init(const Configs::ItemColorConfig* colorConfig, const MetaInventoryItem& item);

    static void Describe(TypeBuilder<RepaintConfirmationSlotView>& type);

private:
    Ref<ColorWithCountIconView> _colorIconView;
};

class RepaintConfirmPopupPresenter final : public AConfirmPopupPresenter
{
public:
    // It must outlive the popup's being on.
    void Init(ItemRepaintingModel& model) { _model = &model; }

    static void Describe(TypeBuilder<RepaintConfirmPopupPresenter>& type);

private:
    IAppearancePanelModel* PanelModel() const override { return _model; }
    void Bind(Unsubscriber& until) override;
    void Commit() override { _model->CommitChanges(); }

    Ref<RepaintConfirmationSlotView> _headSlot;
    Ref<RepaintConfirmationSlotView> _bodySlot;
    Ref<RepaintConfirmationSlotView> _legsSlot;
    ItemRepaintingModel* _model = nullptr;
};

// The player's colours, to choose one for each worn item.
class ItemRepaintingPresenter final : public AAppearancePanelPresenter
{
public:
    ItemRepaintingModel& Model() { return _model; }

    static void Describe(TypeBuilder<ItemRepaintingPresenter>& type);

private:
    using ColorInfo = ItemRepaintingModel::ColorInfo;

    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;

    SelectableColorSetting ConvertColorInfo(const ColorInfo& info, int index);
    void ShowChoice();
    void HandleNumChangedItems(const int& count);
    void OnConfirmClick() { _model.ConfirmPopupIsShown.SetValue(true); }
    void OnResetChangeClick() { _model.SelectedIdx.SetValue(-1); }

    Ref<UI::LoopScroll::LoopVerticalScrollRect> _colorsScrollRect;
    Ref<ColorIconView> _selectedColorView;
    Ref<RepaintConfirmPopupPresenter> _confirmPopup;
    std::string _confirmLabelActive;
    std::string _confirmLabelInactive;

    ItemRepaintingModel _model{this};
    std::optional<UI::LoopScroll::LoopScrollReactiveDataSource<ColorInfo, SelectableColorSetting>> _dataSource;
    std::vector<const Configs::ItemColorConfig*> _viewedColors;
};

}
