#include "client/presentation/effects/effect_detail.h"

#include "app/client/client_app.h"
#include "app/client/last_second_frame_rate_component.h"
#include "config/game_config/game_config_provider.h"
#include "engine/loop/application.h"

#include <algorithm>

namespace App::Client::Battle::Views
{

using namespace Mechanic::Battle::Impl::Shared::Configs;

static int GetFPSDropLODIncrease(const GeneralConfig& config, float ratio)
{
    const float levels = (1 - ratio) / (1 - config.MaxLODFPSDropRatio) * float(config.MaxLODIncreaseByFPSDrop);

    int increase = 0;
    while (increase < config.MaxLODIncreaseByFPSDrop && float(increase + 1) <= levels)
        increase++;
    return increase;
}

int GetLOD(const GeneralConfig& config, int qualityTier, float ratio)
{
    int level = qualityTier == 0 ? 0 : config.MaxLOD - qualityTier + 1;
    if (config.IsLODIncreasedByFPSDrop)
        level += GetFPSDropLODIncrease(config, ratio);
    return std::clamp(level, 0, config.MaxLOD);
}

int GetLOD()
{
    if (!ClientApp::InstanceExists())
        return 0;

    auto& app = ClientApp::Instance();
    const int target = Lib::Engine::TargetFrameRate();
    auto& frames = app.LastSecondFrameRateComponent;
    const float ratio = frames && target > 0 ? frames->GetFPS() / float(target) : 1;
    return GetLOD(GameConfigProvider::Instance().GetGameConfig().GeneralConfig,
                  static_cast<int>(app.Settings.GraphicsQuality.Value()), ratio);
}

}
