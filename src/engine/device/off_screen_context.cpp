#include "engine/device/off_screen_context.h"

#include "engine/device/device_error.h"
#include "engine/device/shared_library.h"

#define EGL_NO_X11
#include <EGL/egl.h>
#include <EGL/eglext.h>

#if __has_feature(address_sanitizer)
// The context lives until the process ends, and some of what the driver holds then can't be traced to it.
extern "C" const char* __lsan_default_suppressions() { return "leak:swrast_dri.so\nleak:libgallium"; }
#endif

namespace Lib::Engine
{

namespace
{

struct EglFunctions
{
    decltype(&eglGetPlatformDisplay) GetPlatformDisplay;
    decltype(&eglInitialize) Initialize;
    decltype(&eglBindAPI) BindAPI;
    decltype(&eglCreateContext) CreateContext;
    decltype(&eglMakeCurrent) MakeCurrent;
    decltype(&eglGetProcAddress) GetProcAddress;
};

const EglFunctions& Egl()
{
    static const auto functions = [] {
        const SharedLibrary library("libEGL.so.1", "libegl1");
        EglFunctions egl{};
        library.Find("eglGetPlatformDisplay", egl.GetPlatformDisplay);
        library.Find("eglInitialize", egl.Initialize);
        library.Find("eglBindAPI", egl.BindAPI);
        library.Find("eglCreateContext", egl.CreateContext);
        library.Find("eglMakeCurrent", egl.MakeCurrent);
        library.Find("eglGetProcAddress", egl.GetProcAddress);
        return egl;
    }();
    return functions;
}

}

void OffScreenContext::Open()
{
    auto& egl = Egl();
    auto display = egl.GetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
    if (display == EGL_NO_DISPLAY || !egl.Initialize(display, nullptr, nullptr))
        throw DeviceError("No driver draws without a display: install the packages libegl-mesa0 and libgl1-mesa-dri.");

    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    egl.BindAPI(EGL_OPENGL_ES_API);
    auto context = egl.CreateContext(display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, version);
    if (context == EGL_NO_CONTEXT || !egl.MakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context))
        throw DeviceError("The graphics driver has no OpenGL ES 3.0: install the package libgl1-mesa-dri.");
}

void* OffScreenContext::GlFunction(const char* name) { return reinterpret_cast<void*>(Egl().GetProcAddress(name)); }

}
