#pragma once

#include "engine/scene/scene_behaviour.h"
#include "ui/routing/ui_route.h"

namespace Lib::Engine
{
class TextLabel;
}

namespace App::Client::Meta
{

// TEMPORARY: serves every route with one text and a few buttons. It goes when the menus have their own screens, from
// the first start on.
class PlainMetaView final : public Lib::Engine::SceneBehaviour
{
public:
    void Register(const std::string& startClass);
    void Battle();
    void Cancel();
    void Continue();

    static void Describe(Lib::Engine::TypeBuilder<PlainMetaView>& type);

private:
    void OnStarted() override;
    void OnUpdate() override;
    void OnRoute(const Lib::Engine::UI::Routing::RoutePtr& route);
    void Draw();

    Lib::Engine::Ref<Lib::Engine::TextLabel> _text;
    Lib::Engine::Ref<Lib::Engine::SceneNode> _classes;
    Lib::Engine::Ref<Lib::Engine::SceneNode> _battle;
    Lib::Engine::Ref<Lib::Engine::SceneNode> _cancel;
    Lib::Engine::Ref<Lib::Engine::SceneNode> _continue;

    int _downloadedPercent = 0;
};

}
