#pragma once

#include "engine/base/color.h"
#include "engine/base/ordered_map.h"
#include "meta/names.h"
#include "net/meta/protocol/player_status.h"
#include "screens/names.h"

namespace App::Client::Meta::Views
{

class PlayerClassInfoView;
using Mechanic::Friends::Model::PlayerStatus;

struct PlayerStatusSettings
{
    std::string LocalizationKey;
    Lib::Engine::Color Color;

    static void Describe(TypeBuilder<PlayerStatusSettings>& type);
};

// Another player at a glance: his class, name and league points, and what he is doing.
class ContactView final : public SceneBehaviour
{
public:
    // A status without settings leaves its label as it was.
    void Show(const Mechanic::Meta::Configs::PlayerClassConfig* playerClass, std::string_view name,
              std::int64_t leaguePoints, PlayerStatus status);

    static void Describe(TypeBuilder<ContactView>& type);

private:
    Ref<PlayerClassInfoView> _classInfo;
    Ref<TextLabel> _nameText;
    Ref<TextLabel> _leaguePointsText;
    Ref<TextLabel> _statusText;
    Lib::Engine::Map<PlayerStatus, PlayerStatusSettings> _statuses;
};

}
