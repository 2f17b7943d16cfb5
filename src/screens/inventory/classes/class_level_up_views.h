#pragma once

#include "engine_support/timing/weak_tween_ptr.h"
#include "screens/cards/class_views.h"
#include "screens/cards/stat_views.h"
#include "ui/modals/a_animated_modal_setting.h"

// The two windows of a class's level-up: the question with its price, and the result.

namespace App::Client::Meta::Views
{

// A stat as it is, and what the next level changes.
class ClassStatDiffView final : public SceneBehaviour
{
public:
    void Init(const Configs::UpdatableStat& stat, const Configs::StatConfig& statConfig, float diffValue);
    void InitEmpty();

    static void Describe(TypeBuilder<ClassStatDiffView>& type);

private:
    Ref<StatView> _statView;
    Ref<SceneNode> _diffValueObject;
    Ref<TextLabel> _diffValueText;
    std::string _positiveFormat = "+{0}";
    std::string _negativeFormat = "-{0}";
};

class ClassLevelDiffStatListView final : public SceneBehaviour
{
public:
    struct StatData
    {
        Configs::UpdatableStat Stat;
        const Configs::StatConfig* Config;
        float DiffValue;
    };

    // those that differ, the main ones first
    static std::vector<StatData> GetStatsToDisplay(const Configs::IBaseStats& currentStats,
                                                   const Configs::IBaseStats& nextLvlStats);

    void Init(const MetaInventoryPlayerClass& playerClass);

    static void Describe(TypeBuilder<ClassLevelDiffStatListView>& type);

private:
    std::vector<Ref<ClassStatDiffView>> _diffViews;
};

class ClassLevelUpResultModalView final : public SceneBehaviour, public Lib::Engine::Pooling::ITearDown
{
public:
    class Setting final : public UI::ModalWindows::AAnimatedModalSetting<ClassLevelUpResultModalView>
    {
    public:
        // as it was before
        explicit Setting(MetaInventoryPlayerClass playerClass) : _playerClass(std::move(playerClass)) {}

    private:
        std::string BlueprintName() const override { return "ClassLevelUpResultModalView"; }
        void InitView(ClassLevelUpResultModalView& view) override { view.Init(_playerClass, Shared()); }

        MetaInventoryPlayerClass _playerClass;
    };

    void Init(const MetaInventoryPlayerClass& playerClass, std::shared_ptr<UI::ModalWindows::IModalSetting> setting);
    void ShowNextLevel();
    void CloseModal();
    void TearDown() override;

    static void Describe(TypeBuilder<ClassLevelUpResultModalView>& type);

private:
    Ref<InventoryClassView> _classCardView;
    Ref<ClassLevelDiffStatListView> _diffStatListView;
    Ref<SceneNode> _celebration; // comes with the next level
    float _nextLevelDelay = 0.6f;

    std::optional<MetaInventoryPlayerClass> _playerClass;
    std::shared_ptr<UI::ModalWindows::IModalSetting> _modalSetting;
    Lib::Engine::WeakSequencePtr _wait;
};

// It stays until the server has answered: then the result follows, or the message of a refusal.
class ClassLevelUpModalView final : public SceneBehaviour, public Lib::Engine::Pooling::ITearDown
{
public:
    class Setting final : public UI::ModalWindows::AAnimatedModalSetting<ClassLevelUpModalView>
    {
    public:
        explicit Setting(MetaInventoryPlayerClass playerClass) : _playerClass(std::move(playerClass)) {}

    private:
        std::string BlueprintName() const override { return "ClassLevelUpModalView"; }
        void InitView(ClassLevelUpModalView& view) override { view.Init(_playerClass, Shared()); }

        MetaInventoryPlayerClass _playerClass;
    };

    void Init(const MetaInventoryPlayerClass& playerClass, std::shared_ptr<UI::ModalWindows::IModalSetting> setting);
    void TearDown() override;

    static void Describe(TypeBuilder<ClassLevelUpModalView>& type);

private:
    void OnCreated() override;
    void OnDisabled() override { _unsubOnDisable.UnsubscribeAll(); }

    bool IsInitialized() const;
    void Close();
    void Confirm();
    void OnSuccess();

    std::vector<Ref<Button>> _closeButtons;
    Ref<Button> _confirmButton;
    Ref<InventoryClassView> _classCardView;
    Ref<ClassLevelDiffStatListView> _diffStatListView;
    Ref<TextLabel> _levelUpPriceText;

    std::optional<MetaInventoryPlayerClass> _playerClass;
    std::shared_ptr<UI::ModalWindows::IModalSetting> _modalSetting;
    Unsubscriber _unsubOnDisable;
};

}
