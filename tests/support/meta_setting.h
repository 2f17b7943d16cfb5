#pragma once

#include "config/app_settings/app_settings.h"
#include "core/bus/message_pub_sub.h"
#include "engine/scene/scene_steps.h"
#include "engine/scene/scenes.h"
#include "net/meta/login/token_data.h"
#include "net/meta/protocol/register_types.h"
#include "tests/support/data_folder.h"
#include "tests/support/preload.h"

// What the meta client and its channels need of a process, without the game's content.
class MetaSetting
{
public:
    MetaSetting()
    {
        App::Settings::AppSettings::FillProcessServices();
        Lib::Engine::InstallSceneSteps();
        Lib::Basis::MessagePubSub::Reset();
        Lib::Net::Http::TokenData::ClearAll();
        Lib::Engine::RunFrame(0); // game time stands still in the first one
    }

    ~MetaSetting()
    {
        Lib::Engine::DestroyAllScenes();
        Lib::Engine::RunFrame(0);
    }

    DataFolder Data;

private:
    static std::map<std::string, std::string> NoFiles()
    {
        [[maybe_unused]] static const bool isRegistered = [] {
            Preload::AddTypes();
            Api::Protocol::RegisterMetaApiTypes(Lib::Engine::Types());
            Lib::Engine::Types().Seal();
            return true;
        }();
        return {};
    }

    Preload _content{NoFiles()};
};
