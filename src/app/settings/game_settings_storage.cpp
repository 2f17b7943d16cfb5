#include "app/settings/game_settings_storage.h"

#include "engine/describe/type_builder.h"
#include "engine_support/prefs/keystash_object_storage.h"

namespace Mechanic::Settings
{

using namespace Lib::Engine;
using Model::GameSettingsDataModel;
using Stored = Prefs::KeystashObjectStorage<GameSettingsDataModel>;

void GameSettingsDataModel::Describe(TypeBuilder<GameSettingsDataModel>& type)
{
    type.Define({
        FIELD(AudioVolume),
        FIELD(EnableAudio),
        FIELD(EnableFloatingJoystick),
        FIELD(GraphicsQuality),
        FIELD(HighFps),
    });
}

GameSettingsDataModel Storage::GameSettingsStorage::Load() const { return Stored(SETTINGS_KEY).Load(); }
void Storage::GameSettingsStorage::Save(const GameSettingsDataModel& model) const { Stored(SETTINGS_KEY).Save(model); }

}
