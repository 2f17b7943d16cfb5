#include "engine/device/reporting_services.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

template <class TService>
static std::shared_ptr<TService> Service;

std::shared_ptr<ICrashReporting>& ICrashReporting::Current() { return Service<ICrashReporting>; }
std::shared_ptr<IInstallAttribution>& IInstallAttribution::Current() { return Service<IInstallAttribution>; }
std::shared_ptr<ISocialAppEvents>& ISocialAppEvents::Current() { return Service<ISocialAppEvents>; }

void Describe(EnumBuilder<ICrashReporting::LogLevel>& values)
{
    values.Define({VALUE(Verbose), VALUE(Debug), VALUE(Info), VALUE(Warning), VALUE(Error)});
}

}
