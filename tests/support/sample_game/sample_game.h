#pragma once

#include "engine/scene/scene_behaviour.h"
#include "ui/i_ui_host.h"
#include "ui/routing/ui_router.h"

namespace Lib::Engine
{

class TextLabel;
class TypeTable;

}

// A small game without a server, made of the UI framework: tests/content/Sample/Game.scene.

namespace Sample
{

using namespace Lib::Engine;

class QuestionView;

// Stands in for the application: the router, and what the framework asks of its host.
class SampleGame final : public UI::IUiHost
{
public:
    UI::Routing::UIRouter Router;

    SampleGame(Ref<QuestionView> question, Ref<TextLabel> asked);

    static SampleGame& Instance() { return static_cast<SampleGame&>(IUiHost::Instance()); }

    bool CanHideLoading() const override { return true; }
    std::shared_ptr<UI::ModalWindows::IModalSetting> MakeConfirmation(std::string title, std::string text,
                                                                      Delegate<void()> confirmed) override;

    // These only write what they were asked into a label.
    bool IsInMeta() const override { return true; }
    void JoinBattle(const std::string& host, std::uint32_t port, const std::string& battleId) override;
    void SwitchToNewMeta(const std::string& host, std::uint32_t port) override;
    void OpenTutorial() override;
    void Launch() override;

private:
    Ref<QuestionView> _question;
    Ref<TextLabel> _asked;
};

void RegisterGameTypes(TypeTable& types);

}
